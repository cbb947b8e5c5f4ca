import type { Page } from 'playwright';
import { expect, it } from 'vitest';
import { openApp } from './app';

const FOLDER = 'api/storage/builds/es';

/** The browser's question is outside of any page: the test answers each of `questions` in the learner's place. */
async function openPopUp(query = '') {
  const app = await openApp();
  const questions: ((answer: string) => void)[] = [];
  await app.context().exposeFunction('askLearner', () => new Promise((answer) => questions.push(answer)));
  await app.context().addInitScript('Notification.requestPermission = () => askLearner()');
  const opened = app.waitForEvent('popup');
  await app.evaluate((address) => void open(address, 'Notifications', 'width=640,height=480'), `${FOLDER}/permissions.html${query}`);
  const popUp = await opened;
  await popUp.waitForLoadState();
  return { popUp, questions };
}

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

it('the permission page speaks the language of its address, or English', async () => {
  const { popUp } = await openPopUp();
  for (const [query, language, beginning, allow] of [
    ['?lang=de', 'de', 'Wir fragen', 'Benachrichtigungen zulassen'],
    ['?lang=nl', 'en', 'We’re going', 'Allow notifications'],
    ['?lang=constructor', 'en', 'We’re going', 'Allow notifications'],
    ['?', 'en', 'We’re going', 'Allow notifications'],
  ] as const) {
    await popUp.goto(new URL(query, popUp.url()).href);
    expect(await popUp.getAttribute('html', 'lang')).toBe(language);
    expect(await popUp.innerText('#text-setup')).toContain(beginning);
    expect(await popUp.innerText('#ask-permissions')).toBe(allow);
  }
  expect(await popUp.locator('img').evaluate((picture: HTMLImageElement) => picture.naturalWidth)).toBeGreaterThan(0);
});

it('"Allow" asks the browser, and the pop-up closes after the answer, also a refusal', async () => {
  const { popUp, questions } = await openPopUp();
  await button(popUp, 'Allow notifications').click();
  await expect.poll(() => questions.length).toBe(1);
  expect(await popUp.evaluate('closed')).toBe(false);
  questions[0]!('denied');
  await expect.poll(() => popUp.isClosed()).toBe(true);
});

it('"Deny" closes the pop-up without asking', async () => {
  const { popUp, questions } = await openPopUp();
  // The window may be gone before it confirms the click.
  await button(popUp, 'Deny notifications').evaluate((deny: HTMLElement) => void setTimeout(() => deny.click()));
  await expect.poll(() => popUp.isClosed()).toBe(true);
  expect(questions).toEqual([]);
});

it('opened by hand on a local server, the permission page leads to the app', async () => {
  const page = await openApp({ path: `${FOLDER}/permissions.html` });
  await button(page, 'Deny notifications').click();
  await page.waitForURL('**/#index');
});

it("the bucket's worker shows a notification, which a click dismisses", async () => {
  const page = await openApp({ path: `${FOLDER}/permissions.html` });
  await page.context().grantPermissions(['notifications']);
  const started = page.context().waitForEvent('serviceworker');
  await page.evaluate(`navigator.serviceWorker.register('NotificationsServiceWorker.js')`);
  const worker = await started;
  await page.evaluate(`navigator.serviceWorker.ready.then((registration) => registration.showNotification('Time to learn'))`);
  const shown = () => worker.evaluate('registration.getNotifications().then((all) => all.length)');
  await expect.poll(shown).toBe(1);
  await worker.evaluate(`registration.getNotifications().then(([notification]) =>
    dispatchEvent(new NotificationEvent('notificationclick', { notification })))`);
  await expect.poll(shown).toBe(0);
});
