import '../../../style/main.css';
import { beforeEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import english from '../../../course/strings/en.json';
import { Card } from '../../models/Card';
import { Cards } from '../../models/Cards';
import { random } from '../../platform/random';
import { CachedVariable } from '../../utils/CachedVariable';
import { DBSQL } from '../../utils/database/DBSQL';
import { addProgress } from '../../utils/database/dao/testProgress';
import { openTestCourse } from '../../utils/database/testCourse';
import { Session } from '../../utils/Session';
import { replaceStrings } from '../../utils/STR';
import { ZORV } from '../../utils/ZORV';
import { AppView } from '../AppView';
import { NotYetView } from '../NotYetView';
import type { StudyMode } from './Face';
import { FlashcardView } from './FlashcardView';

const setMotion = (time: string) => {
  for (const name of ['--quick', '--turn', '--leave']) document.documentElement.style.setProperty(name, time);
};
const panels = ['flashcard', 'card', 'index'].map((id) => `<section id="${id}" class="panel" tabindex="-1"></section>`).join('');

beforeEach(async () => {
  document.body.innerHTML = `<main id="mainView"><header><div id="defaultHeader"></div></header><div id="content">${panels}</div></main>
    <div id="modalContainer" hidden></div>`;
  document.body.className = 'navigation-active';
  setMotion('1ms');
  replaceStrings(english);
  vi.spyOn(random, 'next').mockReturnValue(0);
  await openTestCourse({ cards: [{}, {}, {}] });
  await CachedVariable.loadAll();
  await CachedVariable.set('ZORV.firstEvaluation', false, 'User');
  ZORV.course.open();
  AppView.listView.clear();
});

const finished = vi.fn();

async function open(mode: StudyMode, count = 3): Promise<FlashcardView> {
  const cards = new Cards();
  await cards.fetch('fromCategory', { categoryParentId: '100', min: 0, max: count });
  Session.setCardsToLearn(cards);
  const view = new FlashcardView({ mode });
  finished.mockReset();
  view.on('finish', finished);
  Object.assign(AppView.nextTransition, { type: '', direction: 'forward' });
  await AppView.changePage(AppView.show(view));
  return view;
}
const tap = (name: string) => userEvent.click(page.getByRole('button', { name, exact: true }));
const question = () => document.querySelector('.is-current .front .question')?.textContent;
const progress = async (id: number) => (await Card.load(id))!.attributes;

it('asks what was failed again until all is known, and stores each grade at once', async () => {
  await open('evaluation');
  const asked: unknown[] = [];
  for (const answer of ['Perfect', 'Again', 'Again', 'Good', 'Hard']) {
    await expect.element(page.getByRole('button', { name: 'Flip the card' })).toBeVisible();
    asked.push(question());
    await tap('Flip the card');
    await tap(answer);
  }
  expect(asked).toEqual(['en 1', 'en 2', 'en 3', 'en 2', 'en 3']);
  expect(finished.mock.calls).toEqual([[{ mode: 'evaluation', ignoreStepsList: 'none' }]]);
  await expect.poll(() => progress(3)).toMatchObject({ reps: 2, noCount: 1, yesCount: 1 });
  expect(await progress(1)).toMatchObject({ reps: 1, yesCount: 1 });
  await userEvent.keyboard('333 ');
  expect(finished).toHaveBeenCalledOnce();
});

it('takes two quick taps for one', async () => {
  setMotion('300ms');
  const view = await open('evaluation');
  const buttons = (selector: string) => document.querySelector<HTMLElement>(selector)!;
  for (const selector of ['.btn-returncard', '[data-answer="perfect"]']) {
    await expect.poll(() => getComputedStyle(buttons(selector)).visibility).toBe('visible');
    buttons(selector).click();
    buttons(selector).click();
    buttons('[data-answer="hard"]').click();
  }
  await expect.poll(() => view.side).toBe('front');
  expect(question()).toBe('en 2');
  expect([(await progress(1)).reps, (await progress(2)).reps]).toEqual([1, 0]);
});

it('is studied with the keyboard alone, which rests while something else is shown', async () => {
  const view = await open('learnTO', 2);
  await userEvent.keyboard(' ');
  await expect.poll(() => view.side).toBe('back');
  expect(document.activeElement?.textContent).toContain('es 1');

  AppView.open(NotYetView.for('index'));
  await userEvent.keyboard('3');
  expect(view.side).toBe('back');
});

it('counts the known cards of the day once learning is left, at whatever step', async () => {
  await addProgress([2]);
  const known = () => DBSQL.select("SELECT 1 FROM stat WHERE name = 'nbCardKnown' AND value = '1'");
  await open('learnTO');
  const leaveFor = async (route: string) => {
    history.replaceState(null, '', `#${route}`);
    AppView.open(NotYetView.for('card'));
    await new Promise((resolve) => setTimeout(resolve, 50));
  };
  await leaveFor('learn/steps/learnTO');
  expect(await known()).toHaveLength(0);
  await leaveFor('card/1');
  expect(await known()).toHaveLength(1);
});

it('asks once whether a good answer was honest, and leaves the card as it is after a "No"', async () => {
  CachedVariable.clearCacheAndSetForName('ZORV.firstEvaluation', null);
  await open('evaluation');
  await tap('Flip the card');
  await tap('Good');
  await tap('No');
  expect((await progress(1)).reps).toBe(0);
  await tap('Perfect');
  await expect.poll(question).toBe('en 2');
  expect(await progress(1)).toMatchObject({ reps: 1, successive: 1 });
});

it('goes on without the card that the learner no longer wants to learn', async () => {
  const back = vi.spyOn(history, 'back').mockReturnValue();
  const view = await open('evaluation', 2);
  const removeInDetails = (id: number) => {
    view.showDetails();
    AppView.open(NotYetView.for('card'));
    ZORV.trigger('removeCardFromLearning', id);
  };
  removeInDetails(2);
  expect(question()).toBe('en 1');
  removeInDetails(1);
  ZORV.trigger('removeCardFromLearning', 1);
  expect(question()).toBe('en 2');
  expect(Session.getCardsToLearn()!.models.map(({ id }) => id)).toEqual([2]);
  expect([back.mock.calls.length, finished.mock.calls.length]).toEqual([1, 0]);

  removeInDetails(2);
  expect([back.mock.calls.length, finished.mock.calls.length]).toEqual([1, 1]);
});

it.each([
  ['learnTO', 'No flashcards for this step. On to the next one.', 'Next'],
  ['review', 'Congratulations, you have nothing to review for now.', 'Learn'],
] as const)('has something to say when there is nothing to ask in %s', async (mode, text, next) => {
  await open(mode, 0);
  await expect.element(page.getByRole('status')).toHaveTextContent(text);
  await expect.element(page.getByText(next, { exact: true })).toBeVisible();
});
