import { expect, it } from 'vitest';
import { cleanHtml, keepFormatting } from './cleanHtml';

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

it.each([
  ['cat<i id=modalContainer></i>', 'cat<i></i>'],
  ['<input name="a"><button>a</button><a href="#index">b</a><img src="https://stranger.example/a.png">', 'ab'],
  ['<p class="layer" data-id="1" aria-hidden="true">a<br /><b>b</b></p>', '<p>a<br><b>b</b></p>'],
  ["<b>el</b> águila <span class='indication'>(f.)</span>, 1 < 2", '<b>el</b> águila <span class="indication">(f.)</span>, 1 &lt; 2'],
])('of a learner\'s own "%s" remains "%s"', (html, clean) => expect(keepFormatting(html)).toBe(clean));
