/*
 * Plays the hands-free mode through in the app on simulated phones, and in a plain browser. What
 * the learner would hear is read from `window.phone.calls`, where `hearRecordings` enters audio
 * files beside the spoken texts, so that `heard` gives one sequence. The place in the list and the
 * alarm are read from `localStorage`. Tests that wait for an alarm install a fake clock before the
 * app starts and then move it forward.
 */
import type { Page } from 'playwright';
import { describe, expect, test } from 'vitest';
import { Learner } from './Learner';

const MINUTE_MS = 60_000;
const slow = { timeout: 20_000 };

/** Notes the recordings that start among the calls to the phone, so that both are seen in their order. */
const hearRecordings = (page: Page) =>
  page.addInitScript(() => {
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function () {
      // A downloaded recording plays from a blob, whose address tells nothing of the card.
      // Otherwise the name is cut from the address, so one ending in 'es_12.mp3' gives 'es_12'.
      // Other sounds give undefined and are not noted.
      const file = this.src.startsWith('blob:') ? 'downloaded' : /(es_\d+)\.mp3$/.exec(this.src)?.[1];
      if (file) window.phone.calls.push({ plugin: '', method: 'speak', options: { lang: 'recording', text: file, volume: 1 } });
      // The original needs the element as `this`, and its promise is handed back to the app
      // unchanged.
      return play.call(this);
    };
  });

/**
 * Utterances with volume 0 are left out, since the learner does not hear them.
 */
const heard = (page: Page) =>
  page.evaluate(() =>
    window.phone.calls
      .filter(({ method }) => method === 'speak')
      .map(({ options }) => options as { lang: string; text: string; volume: number })
      .flatMap(({ lang, text, volume }) => (volume ? `${lang}: ${text}` : [])),
  );
const saved = (page: Page) => page.evaluate(() => JSON.parse(localStorage.road_playinglist ?? 'null'));
const question = (page: Page) => page.locator('#road .card.question').textContent();
/**
 * Waits for 'attached' rather than visible, so it also holds while the help page or the sleep
 * screen is in front.
 */
const plays = (page: Page) => page.locator('#road .btn-pause').waitFor({ state: 'attached' });
const isPaused = (page: Page) => page.locator('#road .btn-play').waitFor({ state: 'attached' });
const answer = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true }).click();
/**
 * Undefined as long as no alarm is stored.
 */
const alarmTime = (page: Page) => page.evaluate(() => JSON.parse(localStorage.schedules ?? '{}').road?.time);
const storedProgress = (page: Page) =>
  page.evaluate(async () => {
    // Asks the phone's database over the connection that the app has opened, past the app's own
    // code.
    const [database] = JSON.parse(sessionStorage['phone.connections']);
    return window.phone.plugins.CapacitorSQLite!.query!({ database, statement: 'SELECT * FROM card_stat' });
  });

async function openSettings(learner: Learner): Promise<void> {
  await learner.page.locator('#road .road-card').waitFor();
  await learner.tap('Settings');
}

describe.each(['android', 'ios'] as const)('on %s', (phone) => {
  test('two learnt cards are played, through the help, a call and a reload', { timeout: 120_000 }, async () => {
    const learner = await Learner.open({ phone, path: '#dashboard', progress: { known: 5 }, before: hearRecordings });
    const { page } = learner;
    await learner.tap('Hands-Free');
    await openSettings(learner);
    await page.getByLabel('cards i have learned').click();
    await answer(page, 'Ok');
    await page.getByLabel('thinking time').selectOption('5');
    await page.getByLabel('number of cards').fill('2');
    await learner.tap('Close');
    // `toMatchObject` wants arrays of equal length, so this also proves that the list has exactly
    // the two cards asked for.
    await expect.poll(() => saved(page)).toMatchObject({ currentMode: 1, cards: [{ idx: 0 }, { idx: 1 }] });
    const [first, progressBefore] = [await question(page), await storedProgress(page)];

    await learner.tap('Play');
    await page.getByText('Now, try to guess the translation in Spanish').waitFor();
    const word = await page.locator('#road .card.answer').textContent();
    await expect.poll(() => question(page), slow).not.toBe(first);
    const second = await question(page);
    // Goes back while the second card is asked, so its question is heard once and then the first
    // one again: question, word, second question, first question.
    await learner.tap('Previous card');
    // The iPhone's app comes without the recording, and speaks the word until that is downloaded.
    const { id } = (await saved(page)).cards[0];
    const wordHeard = phone === 'ios' ? expect.toBeOneOf([`es-ES: ${word}`, 'recording: downloaded']) : `recording: es_${id}`;
    const sides = [`en-US: ${first}`, wordHeard, `en-US: ${second}`, `en-US: ${first}`];
    await expect.poll(async () => (await heard(page)).slice(0, 4)).toEqual(sides);

    // The second question never ends, so the return from the help page is sure to cut it.
    await page.evaluate((text) => {
      // Only the text of the second question hangs; the others go to the former `speak`.
      const voice = window.phone.plugins.TextToSpeech!;
      const { speak } = voice;
      voice.speak = (options) => (options.text === text ? new Promise(() => {}) : speak!(options));
    }, second);
    await page.getByRole('link', { name: 'Help', exact: true }).click();
    await learner.arrivesAt('page');
    // The list plays on behind the help page. Entries 0 to 3 are the `sides` above, 4 and 5 are
    // the word and the second question, and 6 is that question asked anew after the return.
    await expect.poll(async () => (await heard(page)).slice(4), slow).toEqual(sides.slice(1, 3));
    await page.goBack();
    await expect.poll(async () => (await heard(page))[6]).toBe(sides[2]);

    await page.evaluate(() => window.phone.emit('PhoneCalls', 'incomingCall'));
    await isPaused(page);
    await learner.tap('Finish');
    await answer(page, 'Yes');
    // Listening must not count as learning: the stored statistics are the same as before the first
    // card.
    expect(await storedProgress(page)).toEqual(progressBefore);
    await page.reload();
    // 'Yes' has kept the place, so the list resumes at the second card even after a reload. 'No'
    // below sets it back to index 0.
    await expect.poll(() => question(page), slow).toBe(second);

    await learner.tap('Finish');
    await answer(page, 'No');
    await expect.poll(() => question(page)).toBe(first);
    expect(await saved(page)).toMatchObject({ currentIndex: 0 });
  });

  test('an alarm for a time that has passed rings tomorrow, and the cards play from another screen', async () => {
    // Months count from 0, so 4 is May. At 23:30 the offered alarm is 0:30, which has passed on
    // the 15th and must therefore fall on the 16th.
    const [now, tomorrow] = [new Date(2030, 4, 15, 23, 30), new Date(2030, 4, 16, 0, 30)];
    const learner = await Learner.open({ phone, path: '#road', before: (page) => page.clock.install({ time: now }) });
    const { page } = learner;
    await openSettings(learner);
    await page.getByRole('switch').click();
    await page.getByText('scheduled at 12:30a.m.').waitFor();
    expect(await alarmTime(page)).toBe(tomorrow.getTime());
    if (phone === 'ios') await answer(page, 'Ok');
    await page.locator('#navbar_progress').click();
    await learner.arrivesAt('progress');

    // An hour from 23:30 reaches 0:30, and the alarm has to bring the learner back from the
    // progress screen without a tap.
    await page.clock.fastForward(60 * MINUTE_MS);
    await learner.arrivesAt('road');
    await expect.poll(async () => (await heard(page))[0]).toBe(`en-US: ${await question(page)}`);
  });
});

test('the alarm lifts the sleep screen of an iPhone, and one step back still leaves the mode', async () => {
  const learner = await Learner.open({ phone: 'ios', path: '#dashboard', before: (page) => page.clock.install() });
  const { page } = learner;
  await learner.tap('Hands-Free');
  await openSettings(learner);
  await page.getByRole('switch').click();
  await answer(page, 'Ok');
  await learner.tap('Start sleep mode');
  await page.locator('body.black_bg').waitFor();
  await page.clock.fastForward(60 * MINUTE_MS);
  await plays(page);
  await learner.tap('Settings');
  await isPaused(page);
  // The alarm rings once, and its switch is off afterwards.
  expect(await page.getByRole('switch').isChecked()).toBe(false);
  // A single step must reach the dashboard, so neither the settings, the sleep screen nor the
  // alarm may leave an entry of its own in the history.
  await page.goBack();
  await learner.arrivesAt('dashboard');
});

test('the keyboard follows into the settings, lifts the sleep screen, and outlasts the button "Previous card"', async () => {
  const learner = await Learner.open({ phone: 'ios', path: '#road', before: (page) => page.clock.install() });
  const { page } = learner;
  await openSettings(learner);
  await page.keyboard.press('Tab');
  // The first Tab lands on a field of the settings, which shows that the focus moved there when
  // they opened.
  expect(await page.locator(':focus').getAttribute('id')).toBe('road-card-count');

  await page.getByRole('switch').click();
  await answer(page, 'Ok');
  await learner.tap('Start sleep mode');
  // One minute is far from the alarm an hour ahead, so it is the key that lifts the screen.
  await page.clock.fastForward(MINUTE_MS);
  await page.keyboard.press('Enter');
  expect(await page.locator('body.black_bg').count()).toBe(0);

  await learner.tap('Play');
  await page.getByRole('button', { name: 'Previous card' }).press('Enter');
  // The focus has to move to the pause button, or the keyboard would lose its place after
  // 'Previous card' was used.
  await page.locator('#road .btn-pause:focus').waitFor();
});

// The middle column is source text that is run in the page. Playwright calls a function that such
// a text evaluates to, so the second one ends in 0; otherwise `schedule` would be called at once
// and throw in the test.
test.each([
  ['notifications are refused', 'phone.learner.agrees = false', 'Allow notifications'],
  ['the phone refuses the alarm', 'phone.plugins.LocalNotifications.schedule = async () => { throw new Error() }; 0', 'did not accept'],
])('when %s, the switch goes off and the learner is told', async (_, refusal, told) => {
  const learner = await Learner.open({ phone: 'android', path: '#road', expectedErrors: /The alarm was not set/ });
  const { page } = learner;
  await openSettings(learner);
  await page.evaluate(refusal);
  await page.getByRole('switch').click();
  await page.getByRole('dialog').getByText(told).waitFor();
  // The switch must not stay on without an alarm behind it, so both the control and the stored
  // time are checked.
  expect([await page.locator('.wake-switch').isChecked(), await alarmTime(page)]).toEqual([false, undefined]);
});

test('counts out of range and a change of source that is taken back change nothing', async () => {
  const learner = await Learner.open({ phone: 'android', path: '?without=LocalNotifications,PhoneCalls#road' });
  const { page } = learner;
  await openSettings(learner);
  const [list, field] = [await saved(page), page.getByLabel('number of cards')];
  // Keys that look like integers come first in an object, so 2500 is tried before 'x1.'. From the
  // latter only the 1 counts, which is below 2. Both times the field returns to 50.
  for (const [typed, refusal] of Object.entries({ 'x1.': 'should be at least 2', 2500: 'should be 200 maximum' })) {
    await field.clear();
    // Typed key by key, as `fill` would set the whole value at once and pass over what the field
    // does on each key.
    await field.pressSequentially(typed);
    await learner.tap('Close');
    expect([await page.locator('#road').getByRole('alert').innerText(), await field.inputValue()]).toEqual([refusal, '50']);
  }
  await page.getByLabel('my favorite cards').click();
  await answer(page, 'Close');
  await expect.poll(() => page.getByLabel('new cards').isChecked()).toBe(true);
  // Without the two plugins there is no switch for an alarm, and the saved list is the one from
  // the start.
  expect([await saved(page), await page.getByRole('switch').count()]).toEqual([list, 0]);

  await page.getByLabel('my favorite cards').click();
  await learner.tap('Close');
  await page.getByText("There aren't enough flashcards here yet").waitFor();
});

test('leaving asks first, and nothing plays on beyond the help page', async () => {
  const learner = await Learner.open({ phone: 'android', path: '#road/play/1' });
  const { page } = learner;
  await plays(page);
  await learner.arrivesAt('road');
  await page.locator('#navbar_progress').click();
  await page.getByText('Would you like to keep your place').waitFor();
  await page.keyboard.press('Escape');
  // The button 'Play' is there because the question had paused the cards; Escape stays on the
  // screen without starting them again.
  await learner.tap('Play');
  await page.getByRole('link', { name: 'Help', exact: true }).click();
  await learner.arrivesAt('page');
  // The help page is the exception that lets the cards play on. Going from there to another screen
  // has to stop them, though that step does not start from the hands-free screen.
  await plays(page);
  await page.evaluate(() => location.assign('#dialog'));
  await learner.arrivesAt('dialogList');
  await isPaused(page);
});

test('a browser without a voice says so and leads back', async () => {
  // Opened without a phone, so the voice would have to come from the browser itself.
  const learner = await Learner.open({ path: '#dashboard' });
  await learner.tap('Hands-Free');
  await learner.page.getByText('Your device has no English voice yet').waitFor();
  await answer(learner.page, 'Ok');
  await learner.arrivesAt('dashboard');
});
