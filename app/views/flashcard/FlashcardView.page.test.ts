/*
 * Drives the flashcard screen in a real browser, with its style sheets, a small test course and
 * the database behind it. Each test opens a session through `open`, acts by tap, key or event, and
 * then checks the card on show, the stored progress or the calls of `finished`. Card changes and
 * writes go on after a tap has returned, so most results are polled for. The page, the course and
 * the motion times are set up anew before each test.
 */
import '../../../style/main.css';
import '../../../style/flashcard.css';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import english from '../../../course/strings/en.json';
import { Card } from '../../models/Card';
import { Cards } from '../../models/Cards';
import { random } from '../../platform/random';
import { ZORV } from '../../utils/base/ZORV';
import { DBSQL } from '../../utils/database/DBSQL';
import { DynValues } from '../../utils/database/DynValues';
import { addProgress } from '../../utils/database/dao/testProgress';
import { openTestCourse } from '../../utils/database/testCourse';
import { Device } from '../../utils/device/Device';
import { Session } from '../../utils/learning/Session';
import { replaceStrings } from '../../utils/localization/STR';
import { SoundManager } from '../../utils/sound/SoundManager';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { AppView } from '../shell/AppView';
import { NotLoadedView } from '../shell/NotLoadedView';
import type { StudyMode } from './Face';
import { FlashcardView } from './FlashcardView';

/**
 * These stand on the root element, which outlives the new body of each test. That is why
 * `beforeEach` sets them again after a test has slowed them down.
 */
const setMotion = (time: string) => {
  for (const name of ['--quick', '--turn', '--leave']) document.documentElement.style.setProperty(name, time);
};
/**
 * With tabindex -1 a panel can take the focus from code without becoming a stop for the Tab key.
 */
const panels = ['flashcard', 'card', 'index'].map((id) => `<section id="${id}" class="panel" tabindex="-1"></section>`).join('');

beforeEach(async () => {
  document.body.innerHTML = `<main id="mainView"><header><div id="defaultHeader"></div></header><div id="content">${panels}</div></main>
    <div id="modalContainer" hidden></div>`;
  document.body.className = 'navigation-active';
  setMotion('1ms');
  replaceStrings(english);
  // Whatever is drawn by chance comes out the same in each run, so the tests can name the card
  // they expect.
  vi.spyOn(random, 'next').mockReturnValue(0);
  await openTestCourse({ cards: [{}, {}, {}] });
  await CachedVariable.loadAll();
  // Otherwise the first good grade would open the question about honesty and hold up the tests
  // that just want to grade.
  await CachedVariable.set('ZORV.firstEvaluation', false, 'User');
  ZORV.course.open();
  AppView.listView.clear();
});

afterEach(() => {
  vi.restoreAllMocks();
  // Set on the root element by the test of large letters; a new body does not remove it.
  delete document.documentElement.dataset.fontsize;
});

/**
 * Shared by the tests and reset in `open`, so its calls count from the last opened session.
 */
const finished = vi.fn();

/**
 * `count` is the most cards the session may get; 0 opens a session with nothing to ask. The
 * listener is attached before the page changes, so that a session that ends while it is being
 * shown is counted too.
 */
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
/**
 * Without `exact`, a short name such as 'No' would also match buttons that merely contain it.
 */
const tap = (name: string) => userEvent.click(page.getByRole('button', { name, exact: true }));
/**
 * The next card is drawn in advance, so the selector has to name the current one.
 */
const question = () => document.querySelector('.is-current .front .question')?.textContent;
const title = () => document.querySelector('#pageTitle')?.textContent;
const otherScreen = (panel: string) => NotLoadedView.for(panel, { retry: async () => {} });
const leaveFor = (panel: string) => AppView.changePage(AppView.show(otherScreen(panel)));
/**
 * Passes a new view with the same options. The tests go on checking the first view and its
 * listener, so they rely on the kept one being shown again.
 */
const comeBack = (view: FlashcardView) => AppView.changePage(AppView.show(new FlashcardView(view.options)));
/**
 * Loads the card afresh, so that the tests see what was stored and not what the session holds in
 * memory.
 */
const progress = async (id: number) => (await Card.load(id))!.attributes;

it('asks what was failed again until all is known, and stores each grade at once', async () => {
  const view = await open('evaluation');
  const asked: unknown[] = [];
  // Card 1 is known at once. Cards 2 and 3 fail, come again in that order and pass with 'Good' and
  // 'Hard', which makes five questions for three cards.
  for (const answer of ['Perfect', 'Again', 'Again', 'Good', 'Hard']) {
    await expect.poll(() => view.side).toBe('front');
    asked.push(question());
    await tap('Flip the card');
    await tap(answer);
  }
  expect(asked).toEqual(['en 1', 'en 2', 'en 3', 'en 2', 'en 3']);
  await expect.poll(() => finished.mock.calls).toEqual([[{ mode: 'evaluation', ignoreStepsList: 'none' }]]);
  // Card 3 had 'Again' and then 'Hard': two repetitions, one counted as failed and one as passed.
  await expect.poll(() => progress(3)).toMatchObject({ reps: 2, noCount: 1, yesCount: 1 });
  expect(await progress(1)).toMatchObject({ reps: 1, yesCount: 1 });
  // These keys would grade or turn a card if one were left. After the end they must not finish the
  // session a second time.
  await userEvent.keyboard('333 ');
  expect(finished).toHaveBeenCalledOnce();
});

it('takes two quick taps for one', async () => {
  // Long enough for the second click to fall into the move of the card.
  setMotion('300ms');
  const view = await open('evaluation');
  const buttons = (selector: string) => document.querySelector<HTMLElement>(selector)!;
  // The first round turns the card and the second grades it. The clicks follow each other without
  // a wait, so the repeated one and the 'hard' after it meet a card that is moving and must count
  // for nothing.
  for (const selector of ['.btn-returncard', '[data-answer="perfect"]']) {
    await expect.poll(() => buttons(selector).closest('[inert]')).toBeNull();
    buttons(selector).click();
    buttons(selector).click();
    buttons('[data-answer="hard"]').click();
  }
  await expect.poll(() => view.side).toBe('front');
  expect(question()).toBe('en 2');
  // One grade for card 1 and none for card 2, though six clicks were made.
  expect([(await progress(1)).reps, (await progress(2)).reps]).toEqual([1, 0]);
});

it('is studied with the keyboard alone, which rests while something else is shown', async () => {
  const view = await open('learnTO', 2);
  await userEvent.keyboard(' ');
  await expect.poll(() => view.side).toBe('back');
  // The focus has to move to the back, or a screen reader would stay silent about the answer.
  expect(document.activeElement?.textContent).toContain('es 1');

  await leaveFor('index');
  await userEvent.keyboard('3');
  // The key 3 means a passed answer on the back. Had it been taken while the other panel was on
  // show, the card would have left.
  expect(view.side).toBe('back');

  await comeBack(view);
  await userEvent.keyboard('3');
  await expect.poll(question).toBe('en 2');
});

it('takes the digits of a French keyboard without Shift', async () => {
  const view = await open('evaluation');
  await view.handleReturnCard();
  // On a French layout the key for 0 gives 'à' without Shift, so the digit can be told only by
  // `code`. It stands for a failed answer, hence the `noCount` of 1.
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'à', code: 'Digit0' }));
  await expect.poll(() => progress(1)).toMatchObject({ noCount: 1 });
});

it('turns a card that was tapped while the one before it was still leaving', async () => {
  const view = await open('learnTO');
  await view.handleReturnCard();
  // Not awaited, so card 1 is still leaving when the click comes. `.is-current` is card 2 by then;
  // the tap is remembered in its slot and carried out once the move is over.
  view.handleTrainingAnswer(true);
  document.querySelector<HTMLElement>('.is-current')!.click();
  await expect.poll(() => view.side).toBe('back');
  expect(question()).toBe('en 2');
});

it('does not take a double tap on the turn button for an answer where cards turn without a move', async () => {
  const view = await open('learnTO');
  // Time stands still, so a slow run cannot carry the second tap beyond the span in which
  // `isSecondTap` refuses it.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now());
  await tap('Flip the card');
  await expect.poll(() => view.side).toBe('back');
  // `detail: 2` marks the click as the second of a double tap.
  document.querySelector('[data-answer="correct"]')!.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 2 }));
  expect(view.side).toBe('back');
});

it('starts sounds inside the tap, as browsers ask: that of the next card, and on Android the cheer at the end', async () => {
  await openTestCourse({ cards: [{ typeCard: 'ORIG-TRANS' }, { typeCard: 'ORIG-TRANS' }] });
  vi.spyOn(Device, 'isAndroidChrome').mockReturnValue(true);
  const heard: unknown[] = [];
  vi.spyOn(SoundManager, 'play').mockImplementation((card) => void heard.push(card?.id));
  vi.spyOn(SoundManager, 'playUISound').mockImplementation((file) => void heard.push(file));
  const view = await open('evaluation');
  for (const expected of [2, 'bonusunlocked.mp3']) {
    await tap('Flip the card');
    await expect.poll(() => view.side).toBe('back');
    document.querySelector<HTMLElement>('[data-answer="hard"]')!.click();
    // Nothing is awaited between click and check: a sound that started later would no longer be
    // inside the tap. The last entry is the one that matters, as turning the card plays its sound
    // too.
    expect(heard.at(-1)).toBe(expected);
  }
});

it('reads the first card to a screen reader, and offers its example to keys', async () => {
  // Replaces the course of `beforeEach` by one whose single card has an example. Its quotation
  // marks must reach the voice unchanged.
  await openTestCourse({ cards: [{ txt_es: 'Dice "hola".' }] });
  vi.spyOn(SoundManager, 'play').mockReturnValue();
  const speak = vi.spyOn(SoundManager, 'playWithSoundSynthesis').mockReturnValue();
  const view = await open('learnTO');
  expect(document.activeElement?.textContent?.trim()).toBe('en 1');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => view.side).toBe('back');
  // One Tab from the focused back must lead to the example, and Enter must play it.
  await userEvent.keyboard('{Tab}{Enter}');
  expect(speak.mock.calls).toEqual([['Dice "hola".']]);
});

it('keeps a long word whole in the largest letters', async () => {
  await openTestCourse({ cards: [{ en: 'commencement', es: 'comportamiento' }] });
  await page.viewport(360, 740);
  document.documentElement.dataset.fontsize = '30';
  await open('learnTO');
  // A fallback font has other widths, so measuring before the fonts are there could give a wrong
  // result.
  await document.fonts.ready;
  // A line lower than 1.5 times its font size cannot have been broken in two.
  for (const line of document.querySelectorAll<HTMLElement>('.is-current :is(.front .question, .back .answer)'))
    expect(line.offsetHeight, line.textContent).toBeLessThan(1.5 * Number.parseFloat(getComputedStyle(line).fontSize));
});

it('counts the known cards of the day once learning is left, at whatever step', async () => {
  const known = () => DBSQL.select("SELECT 1 FROM stat WHERE name = 'nbCardKnown' AND value = '1'");
  history.replaceState(null, '', '#learn/learnTO/none');
  await open('learnTO');
  await addProgress([2]);
  // The address changes before the page does. Both calls lead to the same panel, so the address
  // alone tells whether learning goes on.
  const goTo = async (route: string) => {
    history.replaceState(null, '', `#${route}`);
    await leaveFor('card');
  };
  await goTo('learn/steps/learnTO');
  // The list of steps still belongs to learning, so nothing is counted yet.
  expect(await known()).toHaveLength(0);
  await goTo('card/1');
  await expect.poll(known).toHaveLength(1);
});

it('asks once whether a good answer was honest, and leaves the card as it is after a "No"', async () => {
  // Undoes the preset of `beforeEach`, so that the question comes up.
  CachedVariable.clearCacheAndSetForName('ZORV.firstEvaluation', null);
  await open('evaluation');
  await tap('Flip the card');
  await tap('Good');
  // A digit pressed while the dialog is open must not grade the card behind it; `reps` is still 0
  // after the 'No'.
  await userEvent.keyboard('1');
  await tap('No');
  expect((await progress(1)).reps).toBe(0);
  await tap('Perfect');
  await expect.poll(question).toBe('en 2');
  expect(await progress(1)).toMatchObject({ reps: 1, successive: 1 });
});

it('goes on without the card that the learner no longer wants to learn', async () => {
  // A real step back in the history could take the browser away from the test page.
  const back = vi.spyOn(history, 'back').mockReturnValue();
  const view = await open('evaluation', 2);
  const removeInDetails = (id: number) => {
    view.showDetails();
    AppView.open(otherScreen('card'));
    ZORV.trigger('removeCardFromLearning', id);
  };
  // The details were opened for card 1, so an event about card 2 changes nothing: it is still in
  // the session below.
  removeInDetails(2);
  expect(question()).toBe('en 1');
  removeInDetails(1);
  // The same event again, for a card that is gone, must not go back a second time. Hence one call
  // of `back` in all.
  ZORV.trigger('removeCardFromLearning', 1);
  expect(question()).toBe('en 2');
  expect(Session.getCardsToLearn()!.models.map(({ id }) => id)).toEqual([2]);
  expect([back.mock.calls.length, finished.mock.calls.length]).toEqual([1, 0]);
  await comeBack(view);
  expect(title()).toBe('(1) Self-assessment');

  // With the last card gone the session finishes instead of going back, so `back` stays at one
  // call.
  removeInDetails(2);
  expect([back.mock.calls.length, finished.mock.calls.length]).toEqual([1, 1]);
});

it('takes out the card of the details, even if the next one was asked before they came', async () => {
  vi.spyOn(history, 'back').mockReturnValue();
  const view = await open('evaluation', 2);
  await tap('Flip the card');
  // The details are asked for while card 1 is on show, and 'Hard' brings card 2 before they open.
  // The removal must still be matched with card 1 and leave card 2 alone.
  view.showDetails();
  await tap('Hard');
  await expect.poll(question).toBe('en 2');
  AppView.open(otherScreen('card'));
  ZORV.trigger('removeCardFromLearning', 1);
  expect([question(), finished.mock.calls.length]).toEqual(['en 2', 0]);
});

it('takes over what the learner did in the details, and ends when no card is left after that', async () => {
  const view = await open('evaluation', 2);
  // The progress is written while another panel is on show, so the view can notice it only on its
  // return.
  const setAsideInDetails = async (id: number) => {
    await leaveFor('card');
    await addProgress([id], { tState: -50 });
    await comeBack(view);
  };
  await setAsideInDetails(2);
  await expect.poll(title).toBe('(1) Self-assessment');
  expect(finished).not.toHaveBeenCalled();
  // Now neither card is left to ask, and the return itself has to end the session.
  await setAsideInDetails(1);
  await expect.poll(() => finished.mock.calls.length).toBe(1);
});

it.each([
  ['learnTO', 'Correct', 'Next'],
  ['evaluation', 'Hard', 'Home'],
] as const)('says that all is done to whoever comes back after %s, and ends no session twice', async (mode, answer, next) => {
  // With a single card, one answer ends the session.
  const view = await open(mode, 1);
  await tap('Flip the card');
  await tap(answer);
  await expect.poll(() => finished.mock.calls.length).toBe(1);
  await leaveFor('index');
  await comeBack(view);
  await expect.element(page.getByRole('status')).toHaveTextContent('All done.');
  expect(view.el.querySelector('.btn-main')!.textContent).toBe(next);
  // The return draws the closing message but must not send 'finish' again.
  expect(finished).toHaveBeenCalledOnce();
});

it.each([
  ['learnTO', 'index', true],
  ['learnTO', 'page/815254', false],
  ['learnTO', 'card/1', false],
  ['learnTO', 'explore/1/100', false],
  ['review', 'index', false],
] as const)('leaving %s for %s asks first: %s', async (mode, route, asks) => {
  if (mode === 'review') await addProgress([1], { due: 1 });
  // Not awaited here: where a dialog opens, the promise stays pending until 'No' is tapped, and
  // waiting for it first would block the test.
  const mayLeave = (await open(mode)).beforeQuit(route);
  if (asks) await tap('No');
  expect(await mayLeave).toBe(!asks);
});

it('offers to go on to whoever has reviewed enough while more cards are due', async () => {
  // Only card 2 is made due, so it is the one to appear when the learner goes on.
  await addProgress([2], { due: 1 });
  await DynValues.refreshValues();
  // The reviews are counted one by one, and the values are refreshed afterwards so that the screen
  // opens with the new total.
  for (let i = 0; i < 50; i++) await DynValues.reviewCard();
  await DynValues.refreshValues();
  await open('review');
  await expect.element(page.getByRole('status')).toHaveTextContent("You've already reviewed a lot today");
  document.querySelector<HTMLElement>('.btn-main')!.click();
  await expect.poll(question).toBe('en 2');
});

it.each([
  ['learnTO', 'No flashcards for this step. On to the next one.', 'Next'],
  ['review', 'Congratulations, you have nothing to review for now.', 'Learn'],
] as const)('has something to say when there is nothing to ask in %s', async (mode, text, next) => {
  // A limit of 0 leaves the session without cards, and no progress was added that would make one
  // due for review.
  await open(mode, 0);
  await expect.element(page.getByRole('status')).toHaveTextContent(text);
  await expect.element(page.getByText(next, { exact: true })).toBeVisible();
});
