import { render } from 'lit-html';
import { expect, it } from 'vitest';
import strings from '../../../course/strings/en.json';
import { listCardsViewTemplate } from '../../../templates/commons/listCardsViewTemplate';
import { Card } from '../../models/Card';
import { ZORV } from '../../utils/base/ZORV';
import { DynValues } from '../../utils/database/DynValues';
import { addProgress } from '../../utils/database/dao/testProgress';
import { openTestCourse } from '../../utils/database/testCourse';
import { replaceStrings } from '../../utils/localization/STR';
import { CardRows } from './CardRows';

async function drawRow(id: number): Promise<CardRows> {
  const text = document.createElement('div');
  document.body.replaceChildren(text);
  render(listCardsViewTemplate([(await Card.load(id))!.attributes]), text);
  const rows = new CardRows();
  await rows.load(text);
  return rows;
}

it('takes a card that is set aside out of the count of cards to review', async () => {
  replaceStrings(strings);
  await openTestCourse({ cards: [{}, {}] });
  await addProgress([1, 2], { due: 1 });
  ZORV.course.open();
  expect(await DynValues.getNumberOfCardsToReview()).toBe(2);

  const rows = await drawRow(1);
  await rows.changeState(document.querySelector('.cardlist-element-state')!, 'details');
  expect(document.body.textContent).toContain(strings.noLearnCard);
  expect(await DynValues.getNumberOfCardsToReview()).toBe(1);
});

it('leaves a card in review that was learned after its row was drawn', async () => {
  replaceStrings(strings);
  await openTestCourse({ cards: [{}] });
  const rows = await drawRow(1);
  await addProgress([1], { due: 1 });
  const button = () => document.querySelector<HTMLButtonElement>('.cardlist-element-state')!;
  await rows.changeState(button(), 'details');
  expect([(await Card.load(1))!.state, button().dataset.state]).toEqual(['is-learning', 'is-learning']);
});
