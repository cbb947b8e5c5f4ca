/** The steps of one topic that several roads take. What every road does is in `Learner`. */

import type { Page, Request } from 'playwright';
import { answer } from './answer';
import type { Learner } from './Learner';
import { readPdf } from './readPdf';
import { submitAccount } from './submitAccount';

type Account = { email: string; password: string };

export const STREAK_PAGE = 'page/1647331';
export const CERTIFICATE_PAGE = 'page/1647340';

/** What a phone reports of its network. Its own files stay within reach. */
export const setOnline = ({ page }: Learner, connected: boolean) =>
  page.evaluate(
    (status) => {
      sessionStorage['phone.network'] = JSON.stringify(status);
      window.phone.emit('Network', 'networkStatusChange', status);
    },
    {
      connected,
      connectionType: connected ? 'wifi' : 'none',
    },
  );

/** The texts of the notifications that the phone holds. */
export const reminders = ({ page }: Learner) =>
  page.evaluate('phone.plugins.LocalNotifications.getPending().then((all) => all.notifications.map(({ body }) => body))');

/** The last request of a sync, which has its changes unless they are many. Those before it ask for no rows. */
export const endsSync = (request: Request): boolean =>
  request.url().includes('/appsync') && request.method() === 'POST' && request.postDataJSON().marker !== -1;

/** The answer to the next sync that sends this text. */
export const nextSync = (page: Page, text = '') =>
  page.waitForResponse((answer) => endsSync(answer.request()) && !!answer.request().postData()?.includes(text));

/** From the learning stack to the session's end, by the last step alone. Answers the words. A learner's first grade comes with a question. */
export async function learnFive(
  learner: Learner,
  { isFirstGrade = false, grades = ['Good', 'Good', 'Good', 'Good', 'Good'] } = {},
): Promise<string[]> {
  const words = await learner.readStack();
  await learner.tap('Learn these cards (5)');
  await learner.sees('Learning steps');
  await learner.tap('Self-Evaluate');
  await learner.study(grades[0]!);
  if (isFirstGrade) await answer(learner, /./, 'Yes');
  await learner.study(...grades.slice(1));
  await learner.sees('End');
  return Object.values(words);
}

/** Ends at home, with what the account holds. */
export async function joinAccount(learner: Learner, { email, password }: Account): Promise<void> {
  await learner.goTo('accountSetup/link');
  await submitAccount(learner, email, password);
  await answer(learner, 'successfully synchronized');
  await learner.arrivesAt('index');
}

/** By the flag on an iPhone's home screen. */
export async function chooseCourse({ page }: Learner, course: string): Promise<void> {
  await page.locator('#defaultHeader .btn-change-app-flag').click();
  await page.getByRole('dialog').getByRole('combobox').selectOption(course);
  await page.getByRole('dialog').getByRole('button', { name: 'Ok' }).click();
}

/** For the scoreboards, which refuse an empty one. */
export async function takeName(learner: Learner, name: string): Promise<void> {
  await learner.goTo(STREAK_PAGE);
  await learner.tap('choose a name');
  await learner.tap('Next');
  await learner.page.getByText('Please add your name first to continue').waitFor();
  await learner.page.getByPlaceholder('your name').fill(name);
  await Promise.all([nextSync(learner.page, 'leaderboard-name'), learner.tap('Next')]);
  await learner.arrivesAt('leaderboards-list');
}

export async function openScoreboard(learner: Learner, metric: string): Promise<void> {
  await learner.goTo(STREAK_PAGE);
  await learner.tap('Leaderboard');
  await learner.tap(metric);
}

/** Each place as "name score rank". */
export const podium = async ({ page }: Learner) =>
  (await page.locator('.podium li').allInnerTexts()).map((text) => text.replace(/\s+/g, ' '));

export async function nameCertificate(learner: Learner, name: string): Promise<void> {
  await learner.arrivesAt('page');
  await learner.page.getByLabel('Your full name').fill(name);
  await learner.tap('Save');
  await answer(learner, `Is ${name} correct?`, 'Yes');
}

export async function previewCertificate(learner: Learner): Promise<void> {
  await learner.tap('Preview');
  await answer(learner, 'can take a few seconds');
}

export const pdfTextAt = async (address: string) => (await readPdf(await (await fetch(address)).arrayBuffer())).join();
