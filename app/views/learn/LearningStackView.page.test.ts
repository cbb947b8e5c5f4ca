import '../../../style/main.css';
import '../../../style/learn.css';
import { beforeEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import english from '../../../course/strings/en.json';
import { Card } from '../../models/Card';
import { ZORV } from '../../utils/base/ZORV';
import { DBSQL } from '../../utils/database/DBSQL';
import { DynValues } from '../../utils/database/DynValues';
import { addProgress } from '../../utils/database/dao/testProgress';
import { openTestCourse, type TestCourse } from '../../utils/database/testCourse';
import { LocalParams } from '../../utils/device/LocalParams';
import { Session } from '../../utils/learning/Session';
import { replaceStrings } from '../../utils/localization/STR';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { AppView } from '../shell/AppView';
import { type LearningStackOptions, LearningStackView } from './LearningStackView';

const gone: unknown[] = [];
ZORV.on('gotoURL', (to) => gone.push(to));

beforeEach(() => {
  document.body.innerHTML = `<main id="mainView"><header><div id="defaultHeader"></div></header>
    <div id="content"><section id="learningStack" class="panel"></section></div></main><div id="modalContainer" hidden></div>`;
  document.body.className = 'navigation-active';
  replaceStrings(english);
  AppView.listView.clear();
  DynValues.invalidateNumberOfCardsToReview();
  gone.length = 0;
});

async function openCourse(cards: TestCourse['cards'], course?: TestCourse): Promise<void> {
  await openTestCourse({ cards, ...course });
  await CachedVariable.loadAll();
  ZORV.course.open();
}

function openStack(options: Partial<LearningStackOptions> = {}): void {
  Object.assign(AppView.nextTransition, { type: '', direction: 'forward' });
  AppView.open(new LearningStackView({ mode: 'fetchCardToLearn', ...options }));
}

const ids = () => Session.getCardsToLearn()?.models.map(({ id }) => id);
const stored = async (id: number) => (await Card.load(id))?.attributes.type;
const row = (text: string) => page.getByRole('button', { name: text });
const learnButton = () => page.getByRole('link', { name: 'Learn these cards' });
const tapQuickly = (text: string) => (row(text).element() as HTMLElement).click();

it('stores each tap on a card at once, and hands the steps the list as it stands', async () => {
  await openCourse(Array(12).fill({}));
  openStack();
  await expect.element(learnButton()).toHaveTextContent('(5)');
  await userEvent.click(row('es 2'));
  await expect.element(row('es 2')).toHaveTextContent('Set aside');
  expect([await stored(2), ids()]).toEqual([-50, [1, 3, 4, 5]]);
  await userEvent.click(row('es 2'));
  await expect.element(row('es 2')).toHaveTextContent('en 2');
  expect([await stored(2), ids()]).toEqual([-11, [1, 3, 4, 5, 2]]);

  for (const card of ['es 1', 'es 1', 'es 3']) tapQuickly(card);
  await expect.element(row('es 3')).toHaveTextContent('Set aside');
  expect(ids()).toEqual([4, 5, 2, 1]);
});

it('says that a tap could not be stored, and leaves the card in its place', async () => {
  await openCourse(Array(5).fill({}));
  await DBSQL.run("CREATE TRIGGER refuse BEFORE INSERT ON card_stat BEGIN SELECT raise(ABORT, 'no'); END");
  openStack();
  await userEvent.click(row('es 2'));
  await expect.element(page.getByRole('dialog')).toHaveTextContent(english.stateNotSavedMsg);
  await userEvent.click(page.getByRole('dialog').getByRole('button'));
  await expect.element(row('es 2')).toHaveTextContent('en 2');
  expect(ids()).toEqual([1, 2, 3, 4, 5]);
});

it('lists texts with their bold and no other markup, those of the learner too', async () => {
  await openCourse([{ es: '<b>el</b> <u>gato</u>' }]);
  await Card.create({ original: '<b>mi</b> <img src="x">casa', translation: '<a href="#x">home</a>' });
  openStack();
  await expect.element(learnButton()).toHaveTextContent('(2)');
  const inner = [...document.querySelectorAll('.learning-stack-lst :is(h2, p) *')];
  expect(inner.map(({ outerHTML }) => outerHTML)).toEqual(['<b>mi</b>', '<b>el</b>']);
});

it('lists all cards anew for "More", and drops a tap that was meant for the card before', async () => {
  await openCourse(Array(12).fill({}));
  openStack();
  await userEvent.click(row('es 1'));
  await expect.element(learnButton()).toHaveTextContent('(4)');
  vi.useFakeTimers({ toFake: ['Date'] });
  await userEvent.click(page.getByRole('button', { name: 'More' }));
  await expect.element(learnButton()).toHaveTextContent('(9)');
  tapQuickly('es 2');
  vi.advanceTimersByTime(250);
  tapQuickly('es 3');
  await expect.element(learnButton()).toHaveTextContent('(8)');
  vi.useRealTimers();
  expect(ids()).toEqual([2, 4, 5, 6, 7, 8, 9, 10]);
});

it('keeps what is on show in a course that draws its cards at random', async () => {
  await openCourse(Array(40).fill({}), { localized: { TRANSLATION_AVAILABLE: undefined } });
  await addProgress([7], { tState: -11 });
  openStack();
  await expect.element(learnButton()).toHaveTextContent('(5)');
  const shown = ids()!;
  await userEvent.click(page.getByRole('button', { name: 'More' }));
  await expect.element(learnButton()).toHaveTextContent('(10)');
  expect(shown).toContain(7);
  expect(ids()!.slice(0, 5)).toEqual(shown);
  expect(new Set(ids()).size).toBe(10);
});

it('hides the steps that the first card does not have, and leads nowhere without cards', async () => {
  await openCourse([{ typeCard: 'orig-trans' }, {}]);
  openStack();
  await expect.element(learnButton()).toHaveAttribute('href', '#learn/steps/recordCompare/3');
  await userEvent.click(row('es 1'));
  await expect.element(learnButton()).toHaveAttribute('href', '#learn/steps/recordCompare/none');
  await userEvent.click(row('es 2'));
  await expect.element(learnButton()).toHaveTextContent('(0)');
  await userEvent.click(learnButton());
  await expect.element(page.getByRole('dialog')).toHaveTextContent('no flashcard left');
  expect(location.hash).not.toContain('steps');
});

const lesson = { mode: 'fetchCardsToLearnFromPage', id: 'learnpage', initiator: '900' } as const;

it.each([
  // opened last, progress → cards, what the screen says
  [900, 0, [2, 3], 'es 2'],
  [900, 1, [], 'already learned all the flashcards of this lesson'],
  [901, 0, [], 'no flashcard left to learn'],
])('shows the cards of a lesson while page %i was opened last and they have the state %i', async (pageId, tState, cards, text) => {
  await openCourse(Array(4).fill({}));
  await addProgress([2, 3], { tState });
  LocalParams.setParam('learnpage', JSON.stringify({ pageId, listOfIds: [2, 3], listOfTags: [] }));
  openStack(lesson);
  await expect.element(page.getByText(text)).toBeVisible();
  expect([ids(), location.hash]).toEqual([cards, '#learn/stack']);
});

it('shows a card of a lesson that was answered wrongly as to learn, and keeps its progress through a tap', async () => {
  await openCourse([{}]);
  await addProgress([1], { tState: 0, eFactor: 1.7, favourite: 1 });
  LocalParams.setParam('learnpage', JSON.stringify({ pageId: 900, listOfIds: [1], listOfTags: [] }));
  openStack(lesson);
  await expect.element(row('es 1')).toHaveTextContent('en 1');
  await userEvent.click(row('es 1'));
  await expect.element(row('es 1')).toHaveTextContent('Set aside');
  expect((await Card.load(1))!.attributes).toMatchObject({ type: -50, factor: 1.7, favourite: 1 });
});

it.each([
  ['Yes', ['learn/review']],
  ['No', []],
])('with more cards due than a review takes asks to begin with them: %s', async (answer, routes) => {
  await openCourse(Array(60).fill({}));
  await addProgress(Array.from({ length: 51 }, (_, i) => i + 1));
  await DynValues.refreshValues();
  openStack();
  await expect.element(page.getByText('Would you like to start with them?')).toBeVisible();
  await userEvent.click(page.getByRole('button', { name: answer }));
  await expect.poll(() => gone).toEqual(routes);
});

it('says why a new level does not show, only while chosen cards fill the stack', async () => {
  await openCourse(Array(12).fill({}), { categories: [{ id: 'toLearn_130', name_en: 'To learn' }] });
  await addProgress([1, 2, 3, 4, 5, 6], { tState: -11 });
  openStack({ initiator: 'levelChanged' });
  const link = page.getByRole('dialog').getByRole('link', { name: 'To learn' });
  await expect.element(link).toHaveAttribute('href', '#explore/2/toLearn_130');
  await expect.element(page.getByRole('dialog')).toHaveTextContent('(6)');
});
