import { expect, it } from 'vitest';
import { CardType } from './CardType';

const link = (text: string) => `<a class="licenseLnk" href="https://example.org/a?b&amp;c">${text}</a>`;

it.each([
  // credit, markup
  [{ user: 'Ann & <b>Bo</b>', url: 'https://example.org/a?b&c' }, link('Ann &amp; &lt;b&gt;Bo&lt;/b&gt;')],
  [{ user: 'Ann', url: 'javascript:alert(1)' }, '<span>Ann</span>'],
  [{ raw: '<p>By <a href="https://example.org/a?b&c" onclick="alert(1)"><img src="x" onerror="alert(1)">Ann</a></p>' }, link('Ann')],
  [{ raw: 'Ann, <i>public domain</i>' }, '<span>Ann, public domain</span>'],
  [{ url: 'https://example.org' }, ''],
  [null, null],
])('makes of the credit %j a link without anything else in it', (credit, expected) => {
  expect(CardType.getLicenceLink(JSON.stringify(credit))).toBe(expected);
});

it.each([
  ['', null],
  ['{"user": "Ann', null],
  ['Ann <ann@example.org>', '<span>Ann &lt;ann@example.org&gt;</span>'],
  ['By <a href="https://example.org/a?b&c" onclick="alert(1)">Ann</a>', link('Ann')],
])('copes with the credit %j, which is no record', (licence, expected) => {
  expect(CardType.getLicenceLink(licence)).toBe(expected);
});
