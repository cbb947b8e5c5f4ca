import { expect, test } from 'vitest';
import { answer } from './answer';
import { startServer } from './app';
import { Learner } from './Learner';
import {
  CERTIFICATE_PAGE,
  chooseCourse,
  joinAccount,
  learnFive,
  nameCertificate,
  openScoreboard,
  pdfTextAt,
  podium,
  previewCertificate,
  setOnline,
  takeName,
} from './steps';
import { submitAccount } from './submitAccount';

const ANA = { email: 'ana@school.example', password: 'contraseña: 5ecre7' };
/** All else is what a phone has in its own package. */
const SERVER_REQUESTS = /^http:\/\/[^/]+\/(api|content|account)\//;
const slow = { timeout: 60_000 };

/** Noon, or now if that is earlier: never ahead of the server's clock, which is the real one, and far from the next midnight. */
const TODAY_MS = Math.min(Date.now(), new Date().setHours(12, 0, 0, 0));

function daysAgo(days: number): number {
  const date = new Date(TODAY_MS);
  return date.setDate(date.getDate() - days);
}

async function seesAtHome(learner: Learner, known: number, streak: number, next: string): Promise<void> {
  await learner.goTo('index');
  await learner.seesAtHome(known, next);
  await expect.poll(learner.streak).toBe(streak);
}

async function passWizard(phone: Learner): Promise<void> {
  await phone.pass(
    ['want to learn', 'Next'],
    ['¡Hola!', 'Next'],
    ['travel', 'Next'],
    ['a coffee', 'Next'],
    ['already know', /from zero/],
    [/lesson/, 'Next'],
    ['nudge', 'Continue'],
    ['going to like this', 'Next'],
    ['Last step', /^Skip/],
  );
  await answer(phone, 'Without an account', 'Yes');
}

async function search(learner: Learner, text: string): Promise<void> {
  await learner.goTo('search');
  await learner.page.locator('.search-field').fill(text);
}

async function makeOwnCard(learner: Learner): Promise<void> {
  await search(learner, 'el ñu');
  await learner.tap(/^Add new flashcard/);
  await learner.sees('Add new flashcard');
  await learner.screen.locator('[name=original]').fill('el ñu');
  await learner.screen.locator('[name=translation]').fill('the gnu');
  await learner.tap('Save');
  await answer(learner, 'Flashcard saved', 'No');
}

async function createAccount(learner: Learner): Promise<void> {
  await learner.goTo('accountSetup/link');
  await learner.tap(/create a new one/);
  await learner.screen.getByRole('button', { name: 'Create account' }).waitFor();
  await submitAccount(learner, ANA.email, ANA.password);
  await answer(learner, 'Your account is ready');
  await learner.arrivesAt('index');
}

async function reviewTwo(browser: Learner): Promise<void> {
  await browser.tap('Practice');
  await browser.sees('(2) Practice');
  await browser.study('Good', 'Good');
  await browser.sees('End');
}

async function playDialog(learner: Learner): Promise<void> {
  await learner.goTo('dashboard');
  await learner.tap('Dialogues');
  await learner.tap(/The usual/);
  await learner.arrivesAt('dialogSteps');
  await learner.tap('Next');
  await learner.tap('Play');
  await learner.page.locator('.is-ended .btn-play').waitFor({ timeout: 120_000 });
}

/** The network goes for the app, and the server for whatever is asked all the same. */
async function setReachable(phone: Learner, isReachable: boolean): Promise<void> {
  const { page } = phone;
  await (isReachable ? page.unroute(SERVER_REQUESTS) : page.route(SERVER_REQUESTS, (route) => route.abort('internetdisconnected')));
  await setOnline(phone, isReachable);
}

const putAway = ({ page }: Learner) => page.evaluate(() => window.phone.emit('App', 'pause'));

/** After so long away the app starts afresh. */
async function takeUpToday({ page }: Learner): Promise<void> {
  await page.clock.setSystemTime(TODAY_MS);
  await Promise.all([page.waitForEvent('load'), page.evaluate(() => window.phone.emit('App', 'resume'))]);
}

async function listenHandsFree(phone: Learner): Promise<void> {
  const question = () => phone.page.locator('#road .card.question').textContent();
  await phone.goTo('dashboard');
  await phone.tap('Hands-Free');
  const first = await question();
  await phone.tap('Play');
  await expect.poll(question, slow).not.toBe(first);
  await phone.tap('Finish');
  await answer(phone, /./, 'No');
  await expect.poll(question).toBe(first);
}

async function visitFrench(phone: Learner): Promise<void> {
  await chooseCourse(phone, 'fr');
  await phone.page.getByRole('dialog').getByRole('checkbox').check();
  await answer(phone, 'Before we switch');
  await answer(phone, ANA.email, 'Yes');
  await phone.sees('French');
  await phone.seesAtHome(0, 'Learn');
  await chooseCourse(phone, 'es');
  await phone.sees('Spanish');
}

async function synchronize(learner: Learner): Promise<void> {
  await learner.goTo('config');
  await learner.tap('Synchronize');
  await answer(learner, 'successfully synchronized');
}

/** What it tells of today. */
async function readGraph(learner: Learner): Promise<string> {
  await learner.goTo('statistic/graphProgress');
  await learner.screen.locator('.graph-axis time').first().waitFor();
  const plot = learner.screen.locator('.graph-plot');
  await plot.hover({ position: { x: (await plot.boundingBox())!.width - 10, y: 50 } });
  return learner.screen.locator('.graph-tooltip').innerText();
}

async function readScore(learner: Learner, metric: string): Promise<string[]> {
  await openScoreboard(learner, metric);
  await learner.screen.locator('.podium').waitFor();
  return podium(learner);
}

async function readCertificate(learner: Learner): Promise<string> {
  await learner.goTo(CERTIFICATE_PAGE);
  const [preview] = await Promise.all([
    learner.page.context().waitForEvent('request', (request) => request.url().includes('previewCertificate')),
    previewCertificate(learner),
  ]);
  return pdfTextAt(preview.url());
}

async function readFigures(learner: Learner) {
  const { page } = learner;
  await seesAtHome(learner, 10, 3, 'Learn');
  const home = await learner.numbers('#index .stats b');
  await learner.tap(/10 Learned/);
  await learner.reads('you know 10 flashcards');
  const progress = await learner.numbers('#progress .stats b');
  await learner.tap('More info');
  await page.locator('.progress-facts li').first().waitFor();
  const facts = await page.locator('.progress-facts li').allInnerTexts();
  await page.getByRole('dialog').getByRole('button', { name: 'More' }).click();
  await learner.arrivesAt('statistic');
  await learner.tap(/By level/);
  await learner.screen.locator('.meter-list').waitFor();
  const byLevel = await learner.numbers('#statDetail .done');
  const graph = await readGraph(learner);
  const known = await readScore(learner, 'cards known');
  const reviewed = await readScore(learner, 'cards reviewed');
  return { home, progress, facts, byLevel, graph, known, reviewed, certificate: await readCertificate(learner) };
}

test('three days on an iPhone and in a browser, online and off, end with the same figures everywhere', { timeout: 600_000 }, async () => {
  const { address } = await startServer();
  // With a game service the phone would show that one's scoreboards, and not the server's.
  const phone = await Learner.open({
    address,
    phone: 'ios',
    path: '?without=GameServices',
    firstStart: true,
    before: (page) => page.clock.setSystemTime(daysAgo(2)),
  });
  await passWizard(phone);
  await seesAtHome(phone, 0, 0, 'Learn');
  await phone.tap('Learn');
  // A card that was hard comes back within a day, the others after three or more.
  await learnFive(phone, { isFirstGrade: true, grades: ['Good', 'Hard', 'Good', 'Hard', 'Good'] });
  await makeOwnCard(phone);
  await createAccount(phone);
  await seesAtHome(phone, 5, 1, 'Learn');
  await putAway(phone);

  const browser = await phone.onSecondDevice({ size: 'wide', before: (page) => page.clock.setSystemTime(daysAgo(1)) });
  await browser.seesAtHome(0, 'Learn');
  await joinAccount(browser, ANA);
  await seesAtHome(browser, 5, 1, 'Practice');
  await reviewTwo(browser);
  await search(browser, 'gnu');
  await browser.reads('el ñu');
  await playDialog(browser);
  await seesAtHome(browser, 5, 2, 'Learn');
  // A page that stays in front overnight would count as time with the course.
  await browser.page.goto('about:blank');

  // The phone has not heard of yesterday: for all it knows two cards are still due.
  await setReachable(phone, false);
  await takeUpToday(phone);
  await phone.seesAtHome(5, 'Practice');
  await listenHandsFree(phone);
  await phone.goTo('learn/stack');
  expect(await learnFive(phone)).toContain('el ñu');
  await seesAtHome(phone, 10, 1, 'Practice');

  await setReachable(phone, true);
  await visitFrench(phone);
  await seesAtHome(phone, 10, 3, 'Learn');

  await browser.page.clock.setSystemTime(await phone.page.evaluate(() => Date.now()));
  await browser.page.goto(address);
  await browser.arrivesAt('index');
  await browser.goTo(CERTIFICATE_PAGE);
  await nameCertificate(browser, 'Ana Núñez');
  await takeName(browser, 'Ana');
  await synchronize(phone);
  await synchronize(browser);

  const figures = await readFigures(browser);
  expect(figures).toMatchObject({ home: [10, 0, 3], progress: [10, 0, 3], known: ['Ana 10 1'], reviewed: ['Ana 2 1'] });
  expect(figures.byLevel.filter(Boolean)).toEqual([10]);
  expect(figures.graph).toContain('Cards you know: 10');
  expect(figures.certificate).toMatch(/Ana Núñez.*Spanish\s10\scards learned.*practice\s\d+ min\swith the course/s);
  expect(await readFigures(phone)).toEqual(figures);
});
