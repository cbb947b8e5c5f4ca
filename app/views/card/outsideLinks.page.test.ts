import { expect, it } from 'vitest';
import { cardClass } from '../../utils/database/cardClass';
import { Localization } from '../../utils/localization/Localization';
import { getWord, linksOfCard, linksWhileTyping } from './outsideLinks';

await Localization.init();

it.each([
  ['to eat, to drink', 'to eat'],
  ['ice cream (n.)', 'ice cream'],
  ['Hello!', 'Hello'],
  ["<b>el</b> águila <span class='indication'>(f.)</span>", 'el águila'],
  ['yo soy<br />tú eres', ''],
  ['one two three', ''],
])('looks "%s" up as "%s"', (text, word) => {
  expect(getWord(text)).toBe(word);
});

it('encodes the word in every address, and turns the languages round for a translation', () => {
  const links = [...linksOfCard({ ...cardClass, original: 'Ñ&amp;#' }), ...linksWhileTyping('A&b', true, false)];
  expect(links.map(({ address }) => address.replace(/^https:\/\/[^/]+/, ''))).toEqual([
    '/search?tbm=isch&q=%C3%91%26%23&safe=active',
    '/esen/%C3%B1%26%23',
    '/eng/sentences/search?query=%C3%91%26%23&from=spa&to=eng',
    '/search?q=%27%C3%91%26%23%27&src=typd',
    '/search?q=how+to+pronounce+%C3%91%26%23&hl=es',
    '/definition/a%26b',
    '/eng/sentences/search?query=A%26b&from=eng&to=spa',
    '/?langpair=en%7Ces&text=A%26b',
    '/search?q=how+to+pronounce+A%26b&hl=en',
  ]);
});
