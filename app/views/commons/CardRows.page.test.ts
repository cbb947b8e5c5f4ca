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

it('takes a card that is set aside out of the count of cards to review', async () => {
  replaceStrings(strings);
  await openTestCourse({ cards: [{}, {}] });
  await addProgress([1, 2], { due: 1 });
  ZORV.course.open();
  expect(await DynValues.getNumberOfCardsToReview()).toBe(2);

  render(listCardsViewTemplate([(await Card.load(1))!.attributes]), document.body);
  const rows = new CardRows();
  await rows.load(document.body);
  await rows.changeState(document.querySelector('.cardlist-element-state')!, 'details');
  expect(document.body.textContent).toContain(strings.noLearnCard);
  expect(await DynValues.getNumberOfCardsToReview()).toBe(1);
});
