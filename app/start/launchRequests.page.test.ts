import '../../test/phone';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import strings from '../../course/strings/en.json';
import { clock } from '../platform/clock';
import { Latch } from '../platform/Latch';
import { UI } from '../utils/base/UI';
import { ZORV } from '../utils/base/ZORV';
import { SwitchAppUtils } from '../utils/courses/SwitchAppUtils';
import { openTestCourse } from '../utils/database/testCourse';
import { Session } from '../utils/learning/Session';
import { Localization } from '../utils/localization/Localization';
import { replaceStrings } from '../utils/localization/STR';
import { DBSync } from '../utils/sync/DBSync';
import { BottomDialogView } from '../views/shell/BottomDialogView';
import { DialogBox } from '../views/shell/DialogBox';
import { followLaunchRequests, handleAnyPredefinedLaunchURL } from './launchRequests';
import { followNotificationTaps, setUpPush } from './pushMessages';

const { phone } = window;
/** Routes and outside addresses. */
let opened: unknown[] = [];

document.body.innerHTML = '<div id="modalContainer" hidden></div><div id="modalContainerbottom" hidden></div>';
replaceStrings(strings);
UI.sheet = BottomDialogView.show;
phone.plugins.AppLauncher!.openUrl = ({ url }) => ({ completed: opened.push(url) > 0 });
ZORV.on('gotoURL', (route) => opened.push(route));
ZORV.course.open();
followLaunchRequests();
followNotificationTaps();
// As after a sync that brought variables.
await setUpPush();
await setUpPush();
const token = localStorage.getItem('FCM_TOKEN');

/** The simulated phone answers within the same turn. */
const nextTurn = () => clock.wait(0);

async function showHome(): Promise<void> {
  ZORV.trigger('indexRenderUpdateMessage');
  await nextTurn();
}

const arrive = {
  link: (url: unknown) => phone.emit('App', 'appUrlOpen', { url }),
  push: (data: unknown) => phone.emit('PushNotifications', 'pushNotificationReceived', { data }),
  pushTap: (data: unknown) =>
    phone.emit('PushNotifications', 'pushNotificationActionPerformed', { actionId: 'tap', notification: { data } }),
  tap: (data: unknown) =>
    phone.emit('LocalNotifications', 'localNotificationActionPerformed', { actionId: 'tap', notification: { extra: { data } } }),
};

const learn = (course: string) => Object.assign(Localization.LOCALIZED, { LANGUAGE_ORIGINAL: course });
const press = (name: string) => [...document.querySelectorAll('button')].find((button) => button.textContent.trim() === name)!.click();

beforeEach(() => {
  phone.become('ios');
  learn('es');
  localStorage.clear();
  opened = [];
});

afterEach(async () => {
  vi.restoreAllMocks();
  DialogBox.hide();
  BottomDialogView.hide();
  await nextTurn();
  localStorage.clear();
});

const QUESTION = 'the question';

it.each<['android' | 'ios', keyof typeof arrive, unknown, string[]]>([
  ['android', 'link', 'app_deeplink://#progress', ['progress']],
  ['android', 'link', 'app_deeplink://#progress?evergreen=fr', ['progress']],
  ['android', 'link', 'app_deeplink://https://a.example/?b=1?evergreen=all', ['https://a.example/?b=1']],
  ['android', 'link', 'app_deeplink://fr?evergreen=all', [QUESTION]],
  ['android', 'link', 'app_deeplink://javascript:alert("https://")', []],
  ['android', 'link', 'app_deeplink://#no/such/screen', []],
  ['android', 'link', 'app_deeplink://../../fr', []],
  ['ios', 'link', 'x://open#dynpage/123&target=all', ['dynpage/123']],
  ['ios', 'link', 'x://open#dynpage/123&target=../fr', []],
  ['ios', 'link', 'x://dynpage/5', []],
  ['ios', 'link', 'app://fr', [QUESTION]],
  ['ios', 'link', 'app://es', []],
  ['ios', 'link', 'app://<img src=x>', []],
  ['ios', 'tap', 'https://a.example?evergreen=all', ['https://a.example']],
  ['ios', 'tap', 'fr', [QUESTION]],
  ['android', 'tap', 'https://a.example|es', ['https://a.example']],
  ['android', 'push', { data: '"#learn/review|es"' }, ['learn/review']],
  ['android', 'push', { data: '#progress|es|fr' }, []],
  ['android', 'push', { data: { not: 'a text' } }, []],
  ['ios', 'pushTap', { data: 'fr' }, [QUESTION]],
  ['android', 'pushTap', { external_link: 'http://a.example', data: '#progress|es' }, ['http://a.example']],
  ['android', 'pushTap', { external_link: 'intent://pay#https://a.example' }, []],
])('on %s a %s with %j leads to %j, once, and nothing stays', async (platform, way, payload, expected) => {
  phone.become(platform);
  arrive[way](payload);
  await nextTurn();
  await showHome();
  await showHome();
  expect([...opened, ...(DialogBox.isOpen() ? [QUESTION] : [])]).toEqual(expected);
  expect(Object.keys(localStorage)).toEqual([]);
});

/** An iPhone's first sync, which cannot learn the account's courses and asks whether to go on. Answers the function that says no. */
async function startFirstSync(): Promise<() => Promise<unknown>> {
  const [asked, answered] = [new Latch(), new Latch()];
  UI.ask = () => {
    asked.open();
    return answered.when().then(() => 'no');
  };
  await openTestCourse();
  vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  localStorage.setItem('userEmail', 'ana@school.example');
  DBSync.init(true);
  const sync = DBSync.syncNow();
  await asked.when();
  localStorage.clear();
  return async () => {
    answered.open();
    expect((await sync).outcome).toBe('cancelled');
  };
}

it.each([
  // answer, course that the switch ends in → opened
  ['Yes', 'fr', ['dynpage/7']],
  ['Yes', 'es', []],
  ['Cancel', 'fr', []],
])("an iPhone asks before another course's page: %s, ending in %s", async (answer, course, expected) => {
  const switches = vi.spyOn(SwitchAppUtils, 'tryAppSwitch').mockImplementation(async () => void learn(course));
  const cancelSync = await startFirstSync();
  arrive.link('x://#dynpage/7&target=fr');
  await showHome();
  await showHome();
  expect(document.getElementById('modalContainer')!.textContent).toContain('another course: French');
  press(answer);
  await nextTurn();
  await showHome();
  expect([opened, DialogBox.isOpen(), switches.mock.calls]).toEqual([[], false, []]);

  await cancelSync();
  await expect.poll(() => [opened, Object.keys(localStorage)]).toEqual([expected, []]);
});

it('a course is not offered during a switch, but after it', async () => {
  Session.isSwitchingBetweenApps = true;
  arrive.link('app://fr');
  await handleAnyPredefinedLaunchURL();
  expect(DialogBox.isOpen()).toBe(false);
  Session.isSwitchingBetweenApps = false;
  await showHome();
  expect(DialogBox.isOpen()).toBe(true);
});

it.each([
  ['https://a.example', ['https://a.example']],
  ['javascript:alert(1)', []],
])('a message that comes in front shows as plain text, and offers the link %s: %j', async (link, expected) => {
  phone.emit('PushNotifications', 'pushNotificationReceived', { title: '<i>New</i>', body: '<b>Sale</b>', data: { external_link: link } });
  expect(document.getElementById('bottom-dialog')!.textContent).toMatch(/<i>New<\/i>\s*<b>Sale<\/b>/);
  const buttons = document.querySelectorAll<HTMLElement>('#bottom-dialog .btn-ok');
  expect([opened, buttons.length]).toEqual([[], expected.length]);
  buttons[0]?.click();
  await nextTurn();
  expect(opened).toEqual(expected);
});

it('the push token is kept, and each one that replaces it', () => {
  phone.emit('PushNotifications', 'registration', { value: 'newer' });
  expect([token, localStorage.getItem('FCM_TOKEN')]).toEqual(['simulated-token', 'newer']);
});
