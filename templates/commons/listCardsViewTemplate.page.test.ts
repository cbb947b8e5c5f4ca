import { render } from 'lit-html';
import { expect, it } from 'vitest';
import { cardClass } from '../../app/utils/database/cardClass';
import { openTestCourse } from '../../app/utils/database/testCourse';
import { replaceStrings } from '../../app/utils/localization/STR';
import strings from '../../course/strings/en.json';
import { listCardsViewTemplate } from './listCardsViewTemplate';
import type { RowCard } from './RowCard';

const word = { ...cardClass, id: 7, original: 'sol', translation: 'sun', moreTxt: 'Hace <b>sol</b>', moreTxtTr: 'It is sunny' };

it.each<[Partial<RowCard>, string | undefined, string[]]>([
  // what differs from a plain word → where the row leads, its lines
  [{}, '#card/7', ['sol', 'sun', 'Hace sol', 'It is sunny']],
  [{ typeCard: 'PRONSPELL' }, '#card/7', ['sol', 'sun']],
  [{ typeCard: 'GENERATED_RECAP' }, '#card/7', ['sun', 'sol', 'It is sunny', 'Hace sol']],
  [{ typeCard: 'GENERATED_RECAP', moreTxt: '&nbsp;', moreTxtTr: ' ' }, '#card/7', ['sun', 'sol']],
  [{ typeCard: 'GENERATED_RECAP', type: -11 }, '#card/7', ['sol', strings.ToLearnCard]],
  [{ typeCard: 'PAGE_GEN', title: 'Weather' }, '#page/7', ['Weather']],
  [{ typeCard: 'PAGE_FULL', title: 'Weather' }, '#card/7', ['Weather']],
  [{ bonusLocked: true, title: 'so...' }, undefined, ['so...']],
  // A tag that is never closed passes the card's own cleaning.
  [{ typeCard: 'PRONSPELL', original: '<b>sol</b><img src=x onerror=alert(1) ' }, '#card/7', ['sol', 'sun']],
])('the row of %j leads to %s', async (card, link, lines) => {
  replaceStrings(strings);
  await openTestCourse();
  render(listCardsViewTemplate([{ ...word, ...card }]), document.body);
  expect(document.querySelector('li a')?.getAttribute('href')).toBe(link);
  expect(Array.from(document.querySelectorAll('li :is(h2, p)'), ({ textContent }) => textContent)).toEqual(lines);
  expect(document.querySelector('[onerror]')).toBeNull();
});
