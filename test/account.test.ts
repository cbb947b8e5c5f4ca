/*
 * Drives accounts through a real browser and server: making one, logging in and out, resetting a
 * password, and signing in through Apple or Facebook. The helpers fill in the form, read
 * localStorage and record the server's answers, and the tests compare what the learner is told
 * with what was stored and sent. Failures are staged by routes on the page. Waits for a request
 * start before the step that causes it, since a quick one would otherwise be missed.
 */
import { randomUUID } from 'node:crypto';
import type { Page, Request } from 'playwright';
import { expect, inject, test } from 'vitest';
import { addAccount } from './addAccount';
import { answer } from './answer';
import { type Options, startServer } from './app';
import { goOffline } from './goOffline';
import { Learner } from './Learner';
import { mailsTo, mailTo } from './mailbox';
import { startProviders } from './startProviders';
import { endsSync, nextSync } from './steps';
import { submitAccount } from './submitAccount';

/**
 * A letter beyond ASCII, a colon and a space at the end: a step that trims or re-encodes the
 * password would make the log-in fail.
 */
const PASSWORD = 'contraseña: 5ecre7 ';
/** The browser reports each of the server's refusals. */
const expectedErrors = /status of 40[01]|HTTP 401/;

/** With the signs that an address bar, a query and a body each treat in their own way. */
const newAddress = () => `ana+1/2%41-${randomUUID().slice(0, 8)}@school.example`;

const open = (options: Options) => Learner.open({ expectedErrors, ...options });
/**
 * Without exact, a label that merely contains the word would match as well.
 */
const emailField = ({ page }: Learner) => page.getByLabel('E-mail', { exact: true });
const passwordField = ({ page }: Learner) => page.getByLabel('Password', { exact: true });
const newsletterBox = ({ page }: Learner) => page.getByRole('checkbox');
const seesError = ({ page }: Learner, text: string) => page.getByRole('alert').getByText(text).waitFor();
const stored = ({ page }: Learner, name: string) => page.evaluate((key) => localStorage.getItem(key), name);

/** Of the page's requests to the sync and account server, as they are answered: "appsync 200", once for each sync. */
function watch({ page }: Learner): string[] {
  const answered: string[] = [];
  // An answer to a request sent before the watch began is left out, so a sync already under way
  // does not turn up in a later expectation.
  const sentSince = new Set<Request>();
  page.on('request', (request) => sentSince.add(request));
  page.on('response', (response) => {
    // Group 1 holds the name of an account call and group 2 that of a content call; a match sets
    // one of them.
    const name = /\/(?:account\/(\w+)|content\/(appsync|getUserAppsInfo))/.exec(response.url());
    // A sync can take several requests. Those that succeed count only at the end of the sync, but
    // a refused one counts at once, as in 'appsync 500'.
    const isOneOfSeveral = name?.[2] === 'appsync' && response.ok() && !endsSync(response.request());
    if (name && !isOneOfSeveral && sentSince.has(response.request())) answered.push(`${name[1] ?? name[2]} ${response.status()}`);
  });
  return answered;
}

/** Ends a session of one card. */
async function review(learner: Learner): Promise<void> {
  await learner.tap('Practice');
  await learner.study('Good');
}

/**
 * Lays the given fields over the record that the server really sends, so the rest stays as it is.
 * It has to be in place before the app loads that record, which is why the tests pass it as
 * before.
 */
const edition = (record: object) => (page: Page) =>
  page.route('**/data/localized.json', async (route) => route.fulfill({ json: { ...(await (await route.fetch()).json()), ...record } }));

async function createAccount(learner: Learner, email: string): Promise<void> {
  const requests = watch(learner);
  await learner.arrivesAt('accountSetup');
  // Typed with a space in front and in capitals. The form that follows must show the address
  // without the space but still in capitals, and later log-ins in small letters must find the same
  // account.
  await emailField(learner).fill(` ${email.toUpperCase()}`);
  await learner.tap(/create a new one/);
  await learner.page.getByRole('button', { name: 'Create account' }).waitFor();
  expect(await emailField(learner).inputValue()).toBe(email.toUpperCase());
  await passwordField(learner).fill(PASSWORD);
  await learner.tap('Create account');
  await answer(learner, 'I really recommend', 'OK');
  // The first tap only brings up the advice. Until the second one, nothing may have been sent.
  expect(requests).toEqual([]);
  await learner.tap('Create account');
  await answer(learner, 'Your account is ready');
  await learner.arrivesAt('index');
  expect(requests).toEqual(['createAccount 200', 'appsync 200']);
}

async function resetPassword(learner: Learner, email: string, password: string): Promise<void> {
  await learner.page.evaluate("location.hash = 'accountSetup/link'");
  await learner.tap('Forgot your password?');
  await answer(learner, 'to reset your password');
  const { link } = await mailTo(inject('dataFolder'), email, /password/i);
  const page = await learner.page.context().newPage();
  await page.goto(link);
  await page.locator('[type=password]').fill(password);
  // The wait for the load starts along with the click, since a page that loads quickly would
  // otherwise be missed.
  await Promise.all([page.waitForEvent('load'), page.getByRole('button').click()]);
  // The link works once: opened again, it no longer offers a field for a password.
  await page.goto(link);
  expect(await page.locator('[type=password]').count()).toBe(0);
}

test('an account outlasts a reload, opens on a second device, and comes back after a new password', { timeout: 180_000 }, async () => {
  const email = newAddress();
  const first = await open({ path: '#accountSetup/link', progress: { known: 5, due: 1 } });
  await createAccount(first, email);
  await first.page.reload();
  await Promise.all([nextSync(first.page), review(first)]);
  await first.sees('End');
  // Its page is closed meanwhile, so that no sync in the background meets the new password first.
  await first.page.goto('about:blank');

  const second = await open({ path: '#accountSetup/link' });
  await submitAccount(second, email, 'a typing error');
  await seesError(second, 'Wrong password');
  // A refused log-in must leave no address behind.
  expect(await stored(second, 'userEmail')).toBeNull();
  await submitAccount(second, email, PASSWORD);
  await answer(second, 'successfully synchronized');
  // The 5 known cards were given to the first device, so here they have come through the sync.
  await second.seesAtHome(5, 'Learn');
  await resetPassword(second, email, 'the new one');

  await first.page.goto(inject('address'));
  // Eight days later four cards are asked. The reset has also ended the first device's log-in, so
  // its session closes with a button to log in again.
  await first.comeBackAfter(8);
  await first.tap('Practice');
  await first.study('Good', 'Good', 'Good', 'Good');
  await first.sees('End');
  await first.page.getByRole('button', { name: 'Log in again' }).click();
  const requests = watch(first);
  await submitAccount(first, email, 'the new one');
  await first.sees('End');
  // It says so once the new token is stored. A page that is left before comes back logged out.
  await first.goTo('config');
  await first.reads('Last synchronization: now');
  // The session's own sync may still have been refused while the form was filled in.
  const sinceLogIn = requests.slice(requests.findIndex((one) => !one.startsWith('appsync')));
  // Counting starts at the first request that is no sync. Of 'appsync 401', 'verifyCredentials
  // 200', 'appsync 200' the last two remain, with exactly one sync among them.
  expect(sinceLogIn.filter((one) => one.startsWith('appsync'))).toEqual(['appsync 200']);

  await first.page.goto(inject('address'));
  // More than a year later the device still syncs without a new log-in. The check below makes sure
  // that this does not rest on a password or token kept in localStorage.
  await first.comeBackAfter(400);
  await first.tap('Practice');
  await Promise.all([nextSync(first.page), first.study(...Array(5).fill('Good'))]);
  expect(await first.page.evaluate('JSON.stringify(localStorage)')).not.toMatch(/the new one|token:/);
});

test('a browser whose first sync was lost says after a reload that it is logged out, and leads to the form', async () => {
  const email = newAddress();
  await addAccount(inject('dataFolder'), email, PASSWORD);
  const learner = await open({ path: '#accountSetup/link', expectedErrors: /Failed to load resource|No connection/ });
  // The credentials are accepted, but every sync is cut off until the route is removed. The reload
  // thus meets a device that has an account and has never synced.
  await learner.page.route('**/appsync', (route) => route.abort());
  await submitAccount(learner, email, PASSWORD);
  await answer(learner, 'Synchronization failed');
  await learner.arrivesAt('index');
  await learner.page.reload();
  await learner.page.getByText('This device is logged out').waitFor();
  await learner.page.unroute('**/appsync');
  await learner.goTo('config');
  await learner.tap('Log in again');
  await submitAccount(learner, email, PASSWORD);
  await answer(learner, 'successfully synchronized');
  // This button in place of 'Log in again' shows that the settings count the device as logged in.
  await learner.screen.getByRole('button', { name: 'Synchronize' }).waitFor();
});

test('who logs out while a sync gets no answer is out at once, also for who opens the app next', async () => {
  const learner = await open({ progress: { known: 5, due: 1 }, account: { email: newAddress(), password: PASSWORD } });
  const { page } = learner;
  let isGivenUp = false;
  // Once set, the flag stays set, so a sync given up at any time before the check is noticed.
  page.on('requestfailed', (request) => (isGivenUp ||= request.url().includes('/appsync')));
  // A handler that does nothing leaves the request hanging, neither answered nor failed.
  await page.route('**/appsync', () => {});
  await Promise.all([page.waitForRequest('**/appsync'), review(learner)]);
  await learner.sees('End');
  await learner.goTo('settings');
  await learner.tap('Logout');
  await page.getByRole('dialog').getByText("You're logged out").waitFor();
  // The dialog has come while the sync was still open, so logging out did not wait for it to end.
  expect(isGivenUp).toBe(false);

  // The new page shares localStorage with the old one but not its route, which was set on that
  // page alone.
  const next = new Learner(await page.context().newPage());
  await page.close();
  await next.page.goto(`${inject('address')}#config`);
  await next.reads('Synchronize');
  expect([await next.page.locator('.sync-account').count(), await stored(next, 'userEmail')]).toEqual([0, null]);
});

test('a tab that was open while a new release came makes an account and syncs', async () => {
  const learner = await open({ path: '#accountSetup/new' });
  await goOffline(learner.page);
  // Files under assets can no longer be fetched, as after a release that replaced them. The form
  // has to manage with what the tab has already loaded.
  await learner.page.route('**/assets/*', (route) => route.fulfill({ status: 404 }));
  await learner.page.context().setOffline(false);
  await submitAccount(learner, newAddress(), PASSWORD);
  await answer(learner, 'Your account is ready');
});

test.each<[string, (learner: Learner) => Promise<unknown>]>([
  ['Skip', (learner) => learner.tap('Skip for now')],
  [
    'a new account, after a look at the help',
    async (learner) => {
      // The detour by the help page must not make the form forget that it leads on to the results.
      await learner.page.locator('#defaultHeader [href^="#page/"]').click();
      await learner.arrivesAt('page');
      await learner.page.goBack();
      await learner.tap(/create a new one/);
      await submitAccount(learner, newAddress(), PASSWORD);
    },
  ],
])('with 60 known cards a session ends at the form, and %s leads to the results', async (_, leave) => {
  const learner = await open({ progress: { known: 60, due: 1 } });
  await review(learner);
  await learner.arrivesAt('accountSetup');
  await leave(learner);
  await learner.sees('End');
});

test('a learner who is signed in is not asked, and the session ends with a sync', async () => {
  // Opened without the errors listed at the top, since no refusal belongs to this course of
  // events.
  const learner = await Learner.open({ progress: { known: 60, due: 1 }, account: { email: newAddress(), password: PASSWORD } });
  const requests = watch(learner);
  await review(learner);
  await learner.sees('End');
  // Polled, because the results may be on show before the sync has been answered.
  await expect.poll(() => requests).toContain('appsync 200');
});

test('the form says what is wrong, stores nothing, and stays usable', async () => {
  const email = newAddress();
  await addAccount(inject('dataFolder'), email, PASSWORD);
  const learner = await open({ path: '#accountSetup/new', expectedErrors: /Failed to load resource|HTTP 500/ });
  const { page } = learner;
  await submitAccount(learner, 'ana@', PASSWORD);
  await seesError(learner, "doesn't look right");
  await emailField(learner).focus();
  // The rejected address is gone once its field has the focus again. After a password that is too
  // short, the check further down expects the address to stay.
  expect(await emailField(learner).inputValue()).toBe('');
  await submitAccount(learner, email, 'abc');
  await seesError(learner, 'at least 4 characters');
  await emailField(learner).focus();
  expect(await emailField(learner).inputValue()).toBe(email);

  await goOffline(page);
  await submitAccount(learner, email, PASSWORD);
  await answer(learner, 'requires an internet connection');
  await page.context().setOffline(false);
  // Cut off once, so a later attempt gets through to the server.
  await page.route('**/createAccount', (route) => route.abort(), { times: 1 });
  await submitAccount(learner, email, PASSWORD);
  await answer(learner, "can't reach our account service", 'Close');
  await seesError(learner, "isn't answering");

  // The address has an account already and the password is not its own, so the form must refuse
  // and not log in.
  await submitAccount(learner, email, 'not the one');
  await seesError(learner, 'already exists');
  await learner.tap('Log in');
  // The refusal comes from the route, so the server itself need not have counted any attempts.
  await page.route('**/verifyCredentials', (route) => route.fulfill({ status: 429 }), { times: 1 });
  await submitAccount(learner, email, PASSWORD);
  await seesError(learner, 'Too many attempts');
  // The dialog has to show the tags as text. Were they read as HTML, they would be missing from
  // its text and the expression would not match.
  await submitAccount(learner, '"<i>eva</i>"@school.example', PASSWORD);
  await answer(learner, /No account found.*"<i>eva<\/i>"@/, 'Cancel');
  expect(await stored(learner, 'userEmail')).toBeNull();

  // With the right password, to create an account is to log in. Its sync fails, and is told as failed.
  await learner.tap(/create a new one/);
  await page.route('**/appsync', (route) => route.fulfill({ status: 500 }));
  await submitAccount(learner, email, PASSWORD);
  await answer(learner, 'Synchronization failed');
  await learner.arrivesAt('index');
  // The credentials were right, so the address is stored although the sync failed.
  expect(await stored(learner, 'userEmail')).toBe(email);
});

test('the form gives up on a server that stays silent, and on a provider, and stays usable', async () => {
  // The clock has to be replaced before the app sets its timers, or fastForward would not move
  // them.
  const before = (page: Page) => page.clock.install();
  const phone = await open({ phone: 'ios', path: '#accountSetup/link', before });
  const { page } = phone;
  await page.route('**/verifyCredentials', () => {});
  await Promise.all([page.waitForRequest('**/verifyCredentials'), submitAccount(phone, newAddress(), PASSWORD)]);
  await page.clock.fastForward(30_000);
  await seesError(phone, "isn't answering");

  // The void matters: evaluate calls the result of an expression if it is a function, and would
  // then wait for a promise that never settles.
  await page.evaluate('void (phone.plugins.AppleSignIn.signIn = () => new Promise(() => {}))');
  await phone.tap('Continue with Apple');
  await page.locator('.account-form[aria-busy=true]').waitFor();
  // The provider never answers. Once the form has given up on it, aria-busy has to return to false
  // and the controls have to work again.
  await page.clock.fastForward(50_000);
  await page.locator('.account-form[aria-busy=false]').waitFor();
  await phone.tap(/create a new one/);
  await page.getByRole('button', { name: 'Create account' }).waitFor();
});

test('on Android, a tap below the field in focus counts, although the form moves when the keyboard goes', async () => {
  const learner = await open({ phone: 'android', path: '#accountSetup/new' });
  await learner.arrivesAt('accountSetup');
  await passwordField(learner).click();
  await learner.screen.evaluate((panel) => panel.scrollTo(0, panel.scrollHeight));
  await learner.tap(/^Already have an account/);
  await learner.reads('Log in with e-mail');
});

test("an edition whose list of domains does not come says so in the form's place, and tries again", async () => {
  const before = async (page: Page) => {
    await edition({ VALID_EMAIL_DOMAINS: ['school.example'] })(page);
    // Only the first request for the list is cut off, so 'Retry now' gets it.
    await page.route('**/get-config', (route) => route.abort(), { times: 1 });
  };
  const learner = await open({ path: '#accountSetup/new', before, expectedErrors: /Failed to load resource/ });
  await answer(learner, "can't reach our account service", 'Close');
  await seesError(learner, 'There is a problem');
  await learner.tap('Retry now');
  await submitAccount(learner, 'ana@elsewhere.example', PASSWORD);
  // The refusal of another domain shows that the list has arrived and is in use.
  await seesError(learner, 'your organization');
});

test('an edition with mandatory verification stores the account only after the link, and records a change of account with it', async () => {
  const [old, email] = [newAddress(), newAddress()];
  const before = edition({ IS_EMAIL_VERIFICATION_MANDATORY: true, VALID_EMAIL_DOMAINS: ['school.example'] });
  const learner = await open({
    path: '#accountSetup/link',
    account: { email: old, password: PASSWORD },
    before,
    expectedErrors: /Failed to load resource/,
  });
  const { page } = learner;
  const change = JSON.stringify({ old_email: old, new_email: 'NA', change_date: 'Sat Dec 19 2026' });
  // A change of address is already on record, with 'NA' in place of the new one. It must survive
  // every attempt that ends without a verified address.
  await page.evaluate((text) => localStorage.setItem('CHANGE_EMAIL_PROCEDURE', text), change);
  await submitAccount(learner, 'ana@elsewhere.example', PASSWORD);
  await seesError(learner, 'your organization');

  // Each of the two calls fails once, which brings up the dialogs marked (0) and (1). The repeated
  // calls get through.
  for (const name of ['isEmailVerified?*', 'sendEmailVerification']) await page.route(`**/${name}`, (route) => route.abort(), { times: 1 });
  await submitAccount(learner, email, PASSWORD);
  await answer(learner, 'No account found', 'Create new account');
  await answer(learner, '(0)', 'Retry now');
  await answer(learner, '(1)', 'Send again');
  // The learner claims to be done before the link was opened, so the same dialog has to come back.
  await answer(learner, "We've sent you", 'Email validated');
  await answer(learner, "We've sent you", 'Close');
  // Nothing is verified yet, so the old account and the recorded change both have to stand
  // untouched.
  expect([await stored(learner, 'userEmail'), await stored(learner, 'CHANGE_EMAIL_PROCEDURE')]).toEqual([old, change]);
  const mails = await mailsTo(inject('dataFolder'), email);
  // The failed attempt to send and the check that came too early must not have led to a second
  // mail.
  expect(mails).toHaveLength(1);

  await submitAccount(learner, email, PASSWORD);
  await page.getByText("We've sent you").waitFor();
  const tab = await page.context().newPage();
  await tab.goto((await mailTo(inject('dataFolder'), email)).link);
  await Promise.all([tab.waitForEvent('load'), tab.getByRole('button').click()]);
  // Answering the dialog starts the sync, so the wait for its last request has to be under way by
  // then.
  const [sync] = await Promise.all([page.waitForRequest(endsSync), answer(learner, "We've sent you", 'Email validated')]);
  await answer(learner, 'successfully synchronized');
  // The sync carries the change as old address, new address and date, parted by semicolons. The
  // verified address has taken the place of 'NA'.
  expect(sync.postData()).toContain(`${old};${email};Sat Dec 19 2026`);
  // Once the change has been sent its record has to go, or it would be reported again.
  expect([await stored(learner, 'userEmail'), await stored(learner, 'CHANGE_EMAIL_PROCEDURE')]).toEqual([email, null]);
});

test('an iPhone signs in with Apple, and a typed password does not take that account over', async () => {
  const providers = await startProviders();
  // A server of its own, with the settings of these providers, so that it accepts the tokens they
  // issue.
  const { address } = await startServer(providers.settings);
  const phone = await open({ address, phone: 'ios', path: '#accountSetup/new', expectedErrors: /status of 401|Apple couldn't/ });
  const requests = watch(phone);
  await phone.arrivesAt('accountSetup');
  await newsletterBox(phone).check();
  await phone.tap('Continue with Apple');
  // The first attempt has no token that the server accepts, and shows up in the list below as
  // 'setupThirdPartyAccount 401'.
  await seesError(phone, "Apple couldn't log you in");

  const email = 'hidden@relay.example';
  const token = await providers.appleToken({ sub: 'simulated-user', email });
  await phone.page.evaluate(`phone.learner.providerToken = '${token}'`);
  await phone.tap('Continue with Apple');
  await answer(phone, 'Your account is ready');
  await phone.arrivesAt('index');
  // The newsletter and the sync may be answered in either order, so the list is sorted, and polled
  // until both are in.
  await expect
    .poll(() => requests.toSorted())
    .toEqual(['appsync 200', 'getUserAppsInfo 200', 'setupThirdPartyAccount 200', 'setupThirdPartyAccount 401', 'subscribeNewsletter 200']);
  const names = ['userEmail', 'authMethod', 'done-facebook-gdpr-compliance'];
  expect(await Promise.all(names.map((name) => stored(phone, name)))).toEqual([email, 'apple', 'true']);

  const stranger = await phone.onSecondDevice({ path: '#accountSetup/link', expectedErrors });
  const attempts = watch(stranger);
  await submitAccount(stranger, email, PASSWORD);
  await seesError(stranger, 'no password yet');
  // The refusal alone does not tell why. A second question to the server lets the form say that
  // the account has no password yet.
  expect(attempts).toEqual(['verifyCredentials 401', 'accountSecured 200']);
});

// Each row holds the answer to the sync, the requests expected in this order, and the course in
// the title at the end: French after a sync that succeeds, still Spanish after one that fails.
test.each([
  [200, ['verifyCredentials 200', 'getUserAppsInfo 200', 'appsync 200'], 'French'],
  [500, ['verifyCredentials 200', 'getUserAppsInfo 200', 'appsync 500'], 'Spanish'],
])("on an iPhone a client's address leads to its edition only after a sync that succeeds: %i", async (status, expected, course) => {
  const email = newAddress();
  await addAccount(inject('dataFolder'), email, PASSWORD);
  const before = edition({ FURTHER_HOSTED_APP_DOMAINS: [{ app: 'fr', lang: 'fr', domains: ['school.example'] }] });
  const phone = await open({ phone: 'ios', path: '#accountSetup/link', before, expectedErrors: /status of 500|HTTP 500/ });
  const requests = watch(phone);
  // The address counts as verified, so no mail comes in between. The watch records this answer
  // too, and the check below filters it out.
  await phone.page.route('**/isEmailVerified?*', (route) => route.fulfill({ json: { result: 'YES' } }));
  if (status !== 200) await phone.page.route('**/appsync', (route) => route.fulfill({ status }));
  await submitAccount(phone, email, PASSWORD);
  await phone.page.getByRole('dialog').waitFor();
  expect(requests.filter((one) => !one.startsWith('isEmailVerified'))).toEqual(expected);
  await answer(phone, status === 200 ? "We'll take you there" : 'Synchronization failed');
  // French is no client's edition, so the switch has its question.
  if (status === 200) await answer(phone, email, 'Yes');
  await phone.arrivesAt('index');
  await expect.poll(() => phone.page.locator('#pageTitle').textContent()).toContain(course);
});

test('after a course switch, another person logs in, syncs once and goes home', async () => {
  const [email, other] = [newAddress(), newAddress()];
  await addAccount(inject('dataFolder'), other, PASSWORD);
  const learner = await open({ phone: 'ios', account: { email, password: PASSWORD } });
  await learner.page.locator('#index .btn-main').waitFor();
  await learner.page.locator('#defaultHeader .btn-change-app-flag').click();
  await learner.page.getByRole('combobox').selectOption('fr');
  await answer(learner, 'French');
  await learner.page.getByRole('dialog').getByRole('checkbox').waitFor();
  await answer(learner, /./);
  // 'No' to the question about the former address opens the way for another person.
  await answer(learner, email, 'No');
  // Watching starts here, so requests sent during the switch stay out of the list, and exactly one
  // sync may follow the log-in.
  const requests = watch(learner);
  await submitAccount(learner, other, PASSWORD);
  await learner.arrivesAt('index');
  expect([requests, await stored(learner, 'userEmail')]).toEqual([['verifyCredentials 200', 'getUserAppsInfo 200', 'appsync 200'], other]);
});

test("Facebook's sign-in tells when the learner backs out, and stores the address that the server names", async () => {
  const providers = await startProviders();
  const server = await startServer(providers.settings);
  // From the sources, since no button starts it.
  const before = (page: Page) =>
    page.route(/:\d+\/(account\/|content\/appsync)/, async (route) =>
      route.fulfill({ response: await route.fetch({ url: route.request().url().replace(inject('developmentAddress'), server.address) }) }),
    );
  // The page comes from the development server, while the route passes its account and sync calls
  // on to the server that knows the providers.
  const phone = await open({ development: true, phone: 'android', path: '#accountSetup/link', before, expectedErrors: /user interrupted/ });
  const token = providers.facebookToken({ user_id: '7', email: 'eva@school.example' });
  // A browser keeps one instance of a module for each address, so the import yields the AppView
  // that is already running. The sign-in itself is not awaited; the tests wait for what it shows.
  const logIn = (agrees: boolean) =>
    phone.page.evaluate(`import('/app/views/shell/AppView.ts').then(({ AppView }) => {
      Object.assign(phone.learner, ${JSON.stringify({ agrees, providerToken: token })});
      void AppView.currentView.form.loginWithFacebook();
    })`);
  await newsletterBox(phone).check();
  await logIn(false);
  await seesError(phone, 'Facebook login cancelled');
  await logIn(true);
  await answer(phone, 'Your account is ready');
  // No address was typed into the form, so the stored one has come by way of the token.
  expect([await stored(phone, 'userEmail'), await stored(phone, 'authMethod')]).toEqual(['eva@school.example', 'fb']);
});

test("a page's newsletter form subscribes once, and leaves the account's address alone", async () => {
  const [email, other] = [newAddress(), newAddress()];
  const learner = await open({ path: '#page/131678', account: { email, password: PASSWORD } });
  const subscribe = async () => {
    await learner.page.locator('#fname').fill('Ana');
    await learner.page.locator('#email').fill(other);
    await learner.tap('Subscribe');
  };
  await subscribe();
  await answer(learner, `You're on the list (${other})`);
  await learner.page.reload();
  // The field offers the account's address again and not the one just subscribed, so subscribe has
  // to fill it in anew.
  expect(await learner.page.locator('#email').inputValue()).toBe(email);
  await subscribe();
  await answer(learner, 'already on the list');
});
