import { expect, it } from 'vitest';
import { cleanHtml } from './cleanHtml';

const pages = import.meta.glob<string>('../../course/pages/*.html', { query: '?raw', import: 'default', eager: true });
const tables = import.meta.glob<Record<string, string>>('../../course/strings/*.json', { import: 'default', eager: true });

/** As the browser writes it again, with nothing taken away. */
const parsed = (html: string) => new DOMParser().parseFromString(html, 'text/html').body.innerHTML.trim();

it('takes nothing away from the pages and texts of the course', () => {
  const texts = [...Object.values(pages), ...Object.values(tables).flatMap(Object.values)];
  expect(texts.length).toBeGreaterThan(1000);
  for (const html of texts) expect(parsed(cleanHtml(html))).toBe(parsed(html));
});

it.each([
  ['<b onclick="steal()">a</b><script>steal()</script>', '<b>a</b>'],
  ['<a href="javascript:steal()">a</a>', '<a>a</a>'],
  ['<a href="data:text/html,x">a</a>', '<a>a</a>'],
  ['<a href="data:image/svg+xml,x">a</a>', '<a>a</a>'],
  ['<img src="data:image/png;base64,AA" onerror="steal()">', '<img src="data:image/png;base64,AA">'],
  ['<iframe src="https://stranger.example"></iframe>', ''],
  ['<form action="https://stranger.example"><input name="password"></form>', '<input name="password">'],
  ['<p style="position: fixed">a</p><style>p { color: red }</style>', '<p>a</p>'],
])('%s becomes "%s"', (html, clean) => expect(cleanHtml(html)).toBe(clean));
