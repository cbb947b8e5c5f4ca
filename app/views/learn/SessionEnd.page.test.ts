/*
 * Drives the end screen of a learning session or review in a live document, against a test course
 * in the database. Before each test the page, the course and the cached variables are set up anew;
 * the helpers then give the learner progress, move the address and open a finished LearnView. The
 * address matters as much as the view, because SessionEnd ends a session only when the app itself
 * led there. What comes of it is read from the drawn text, the stored rows and the collected
 * gotoURL targets.
 */
import '../../../style/main.css';
import '../../../style/learn.css';
import { beforeEach, expect, it, vi } from 'vitest';
import strings from '../../../course/strings/en.json';
import { hashHistory } from '../../platform/hashHistory';
import { settings } from '../../platform/settings';
import { ZORV } from '../../utils/base/ZORV';
import { DBSQL } from '../../utils/database/DBSQL';
import { DynValues } from '../../utils/database/DynValues';
import { addProgress } from '../../utils/database/dao/testProgress';
import { openTestCourse } from '../../utils/database/testCourse';
import { LocalParams } from '../../utils/device/LocalParams';
import { replaceStrings } from '../../utils/localization/STR';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { AppView } from '../shell/AppView';
import { LearnView } from './LearnView';

const DAY = 86_400_000;
/**
 * The level is the number of cards that earns the bonus: '5' opens with five known cards.
 */
const bonus = (level: string, tags = 'mem') => ({ category: 'surprises', typeCard: 'PAGE', tags, level });

hashHistory.start(
  () => {},
  () => true,
);
const gone: unknown[] = [];
ZORV.on('gotoURL', (to) => gone.push(to));

// biome-ignore lint/performance/useDomNodeTextContent: paragraphs are to stay apart
const text = (selector: string) => document.querySelector<HTMLElement>(selector)?.innerText.replace(/\s+/g, ' ').trim();
/**
 * Counts in the database, so it also finds a bonus that was opened without being shown.
 */
const openedBonuses = () => DBSQL.select("SELECT id FROM card WHERE typeCard = 'PAGE' AND card_stat_id > 0");

beforeEach(async () => {
  document.body.innerHTML = `<main id="mainView"><header><div id="defaultHeader"></div></header>
    <div id="content"><section id="learn" class="panel active"></section></div></main><div id="modalContainerfloating" hidden></div>`;
  document.body.className = 'navigation-active';
  replaceStrings(strings);
  // The count of invitations is kept here. Without it the next one is number 0, which the
  // invitation test relies on.
  LocalParams.removeParam('VIVOVUDI_AI_POPUP');
  // Ids follow this order: the plain cards get 1 to 70, the bonuses 71, 72 and 73.
  await openTestCourse({
    cards: [...Array(70).fill({}), bonus('5'), bonus('6'), bonus('1', 'mature')],
    categories: [{ id: 'surprises', name_en: 'Surprises' }],
  });
  CachedVariable.clearAllAndReset();
  await CachedVariable.init();
  ZORV.course.open();
  // Emptied in place, since the gotoURL handler goes on pushing into this very array.
  gone.length = 0;
});

/** The learner knows so many cards, of which some are due. */
async function know(count: number, due = 0): Promise<void> {
  // Starts at 1 and has to stay within the 70 plain cards, or the bonus pages would get progress
  // too.
  const ids = Array.from({ length: count }, (_, i) => i + 1);
  await addProgress(ids.slice(0, due), { due: 1 });
  await addProgress(ids.slice(due), { due: 9e9 });
}

/**
 * The screen is drawn once without a result and again when the numbers are loaded, so the streak
 * tells that they have arrived.
 */
const open = (step: string) => {
  Object.assign(AppView.nextTransition, { type: '', direction: 'forward' });
  AppView.open(new LearnView({ step, finished: true, ignoreSteps: 'none' }));
  return vi.waitFor(() => expect(text('.streak')).toBeTruthy());
};

const end = (step: string) => {
  // Passing through another address makes the finished one a change, even when a test ends two
  // sessions in a row.
  hashHistory.navigate('learn/review');
  hashHistory.navigate(`learn/${step}/finished`);
  return open(step);
};

/** From the bonus, with the screen dropped meanwhile. */
const comeBack = async (step: string) => {
  hashHistory.navigate('page/71');
  hashHistory.back();
  // Only now does prepare() take the visit for a return and skip endSession(), while it still
  // loads the results.
  await vi.waitFor(() => expect(hashHistory.isLedByApp()).toBe(false));
  await open(step);
};

it('counts today before it tells the streak, and unlocks one bonus, once', async () => {
  await know(6);
  await DBSQL.run("INSERT INTO stat (date, name, value) VALUES (?, 'nbCardKnown', '4')", [Date.now() - DAY]);
  await end('evaluation');
  expect(text('.message-content')).toContain('¡Muy bien! Well done, you now know 6 flashcards.');
  // Yesterday's row, today's and tomorrow's practice make 3. Were the streak read before today's
  // row is written, today would be missing.
  expect(text('.streak')).toBe('3 Drop in tomorrow to make it 3 days in a row.');
  expect(text('#end-bonuslink')).toContain('Surprises');
  expect(document.querySelector('#end-bonuslink a')!.getAttribute('href')).toBe('#page/71');

  await comeBack('evaluation');
  expect(text('.streak')).toContain('3');
  expect(text('#end-bonuslink')).toBeUndefined();
  expect(await openedBonuses()).toHaveLength(1);

  // A new session with the same six known cards earns the next bonus, the one of level 6.
  await end('evaluation');
  expect(await openedBonuses()).toHaveLength(2);
  // Two sessions today leave a single row for today, beside yesterday's.
  expect(await DBSQL.select("SELECT value FROM stat WHERE name = 'nbCardKnown' ORDER BY date")).toEqual([{ value: '4' }, { value: '6' }]);
});

it('promises for tomorrow what home will show then', async () => {
  await know(6);
  // Yesterday has no row. Adding these two days to today and tomorrow would promise 4, but 2 is
  // expected.
  for (const ago of [3, 2])
    await DBSQL.run("INSERT INTO stat (date, name, value) VALUES (?, 'nbCardKnown', '4')", [Date.now() - ago * DAY]);
  await CachedVariable.set('currentLearningStreak', 2);
  await end('evaluation');
  expect(text('.streak')).toBe('2 Drop in tomorrow to make it 2 days in a row.');
});

it('draws the progress once there are three days of it', async () => {
  replaceStrings({ ...strings, colon: ' :' });
  // Three known cards stay below the lowest level of 5. With a bonus, SessionEnd would load no
  // progress to draw.
  await know(3);
  const day = (ago: number) => DBSQL.run("INSERT INTO stat (date, name, value) VALUES (?, 'nbCardKnown', '2')", [Date.now() - ago * DAY]);
  await day(1);
  await end('evaluation');
  expect(document.querySelector('svg')).toBeNull();
  // The first end has written today's row, so this makes the third day.
  await day(2);
  await end('evaluation');
  expect(document.querySelector('.graph')!.getAttribute('aria-label')).toBe(
    'Number of cards : Cards you know, Cards in your long-term memory',
  );
  expect(text('figcaption')).toBe('3 Learned 0 Long-term Full graph');
  // Each curve has to reach from -5 to 325; its height is left open.
  for (const path of document.querySelectorAll<SVGPathElement>('svg path')) expect(path.getBBox()).toMatchObject({ x: -5, width: 330 });

  const graph = document.querySelector('.graph')!;
  const readOut = (edge: 'left' | 'right') => {
    graph.dispatchEvent(new PointerEvent('pointerdown', { clientX: graph.getBoundingClientRect()[edge] }));
    return text('.graph-tooltip .known');
  };
  // The left edge stands for the oldest day, with 2 known cards, and the right edge for today,
  // with 3.
  expect([readOut('left'), readOut('right')]).toEqual(['Cards you know : 2', 'Cards you know : 3']);
});

it('leads to a mandatory bonus by itself', async () => {
  await know(5);
  await DBSQL.run("UPDATE card SET tags = 'mem,mandatory' WHERE id = 71");
  await end('evaluation');
  // The target comes only after the animation of the bonus link, thus later than the streak that
  // end() waits for.
  await expect.poll(() => gone).toEqual(['#page/71']);
});

it('tells a failure, and has its results when the learner comes back', async () => {
  await know(3);
  await CachedVariable.set('learningStreakJokerDays', 0);
  const { database } = DBSQL;
  // Loading the results now fails. The helper open() cannot be used here, as it would wait for a
  // streak that never comes.
  DBSQL.database = undefined;
  AppView.nextTransition.direction = 'forward';
  AppView.open(new LearnView({ step: 'review', finished: true, ignoreSteps: 'none' }));
  await expect.poll(() => text('.message-content')).toContain(strings.thereIsAPb);
  DBSQL.database = database;
  AppView.nextTransition.direction = 'backward';
  AppView.open(new LearnView({ step: 'review', finished: true, ignoreSteps: 'none' }));
  await expect.poll(() => text('.streak')).toBeTruthy();
});

it('offers to go on when a review did not take all that is due', async () => {
  await know(60, 60);
  await DynValues.refreshValues();
  // Uses up the session's limit of 50 while 60 cards are due, so the end screen still finds more
  // to do.
  for (let i = 0; i < 50; i++) await DynValues.reviewCard();
  await end('review');
  expect(text('.message-content')).toContain(strings.noMoreCardsToReviewLimited);
  document.querySelector<HTMLElement>('.btn-continue-reviewing')!.click();
  // The limit is reset before gotoURL is triggered, so once the target is heard the limit can be
  // checked.
  await vi.waitFor(() => expect(gone).toEqual(['learn/review']));
  expect(DynValues.getNbCardsToReviewSessionLimit()).toBe(50);

  // With nothing due any more, the same screen has to drop both the limited message and the
  // button.
  await DBSQL.run('UPDATE card_stat SET due = 9e9');
  await end('review');
  expect(text('.message-content')).toContain(strings.noMoreCardsToReview);
  expect(document.querySelector('.btn-continue-reviewing')).toBeNull();
});

it.each([
  // cards known, chosen before → sync from time to time
  [5, undefined, undefined],
  [6, undefined, true],
  [6, false, false],
])('in a browser with %i cards known, periodic sync goes from %s … to %s', async (known, before, after) => {
  await know(known);
  // An unset variable must stay unset: endSession() takes any stored value, even false, for the
  // learner's own choice.
  if (before !== undefined) await CachedVariable.set('isSyncPeriodicallyEnabled', before);
  await end('evaluation');
  expect(CachedVariable.get('isSyncPeriodicallyEnabled')).toBe(after);
});

it('invites to a chat after every third session, and no longer once the learner has left', async () => {
  const isInvited = () => !document.getElementById('modalContainerfloating')!.hidden;
  // Just these two are faked, which is enough to run through the two seconds before an invitation.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const session = async (seconds: number) => {
    await end('evaluation');
    vi.advanceTimersByTime(seconds * 1000);
    const wasInvited = isInvited();
    AppView.currentView!.deactivate!();
    // Long enough for an invitation still waiting to appear, had leaving not cancelled it.
    vi.advanceTimersByTime(5000);
    expect(isInvited()).toBe(false);
    return wasInvited;
  };
  const heard: boolean[] = [];
  expect(await session(3), 'without a companion site').toBe(false);
  settings.companionHost = 'https://companion.example/';
  // A stay of 1 second ends before the invitation is due and is not counted. The stays of 3
  // seconds get the counts 0, 1, 2 and 3, and those divisible by three invite: the second and the
  // last session.
  for (const seconds of [1, 3, 3, 3, 1, 3]) heard.push(await session(seconds));
  // Put back before the final comparison, so that a mismatch there leaves neither the host nor the
  // fake timers behind.
  settings.companionHost = '';
  vi.useRealTimers();
  expect(heard).toEqual([false, true, false, false, false, true]);
});
