import { beforeEach, expect, it } from 'vitest';
import { type CardRecord, cardClass } from '../../utils/database/cardClass';
import { openTestCourse } from '../../utils/database/testCourse';
import { CardDraft } from './CardDraft';

const ofCourse = (card: Partial<CardRecord>) => new CardDraft({ ...cardClass, id: 1, category: '200', ...card });

beforeEach(async () => void (await openTestCourse()));

it('shows line breaks and an indication as text, and puts their markup back', () => {
  const original = "casa <span class='indication'>a</span>";
  const draft = ofCourse({ original, moreTxt: '"Sí"<BR>100%<br />niño', typeCard: 'CONJ', level: 30 });
  expect([draft.fields.original, draft.fields.moreTxt, draft.isChanged]).toEqual(['casa a', '"Sí"\n100%\nniño', false]);
  draft.fields.translation = 'house';
  expect(draft.isChanged).toBe(true);
  expect(draft.content()).toEqual({
    ...{ original, translation: 'house', moreTxt: '"Sí"<br />100%<br />niño', moreTxtTr: '' },
    ...{ typeCard: '', category: '200', sound: 'keep' },
  });
  draft.fields.original = 'mi piso a';
  expect(draft.content().original).toBe("mi piso <span class='indication'>a</span>");
});

it.each([
  // typed → stored, the learner is asked first
  ['https://a.example/el niño.jpeg', 'https://a.example/el%20ni%C3%B1o.jpeg', false],
  ['https://a.example/100%-el%20sol.png', 'https://a.example/100%25-el%20sol.png', false],
  ['https://a.example/sol.PNG', 'https://a.example/sol.PNG', true],
  ['', undefined, false],
])('takes the picture "%s"', (image, stored, isOdd) => {
  const draft = new CardDraft({ ...cardClass });
  draft.fields.image = image;
  expect([draft.content().image, draft.hasOddImage]).toEqual([stored, isOdd]);
});

it('makes a card of one language in a course of one language', async () => {
  await openTestCourse({ localized: { TRANSLATION_AVAILABLE: [] } });
  expect(new CardDraft({ ...cardClass }).content().typeCard).toBe('MONO');
});
