/*
 * Checks what placeholders put into a page, from the value that is asked for, through the
 * cleaning, to a parsed document. Settings, strings, stored variables and the course are set
 * afresh before each test. A test then picks a platform, stores a value or replaces an answer of
 * the device, and asks for the markup after that, because the answer depends on these at that
 * moment. The last two tests ask `DynSTR` itself, without the cleaning.
 */
import '../../../../test/phone';
import { render } from 'lit-html';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import en from '../../../../course/strings/en.json';
import { cleanHtml } from '../../../platform/cleanHtml';
import { settings } from '../../../platform/settings';
import { CONST } from '../../constants/Constants';
import { openTestCourse } from '../../database/testCourse';
import { Device } from '../../device/Device';
import { replaceStrings } from '../../localization/STR';
import { CachedVariable } from '../../variables/CachedVariable';
import { DAOProxy } from '../DAOProxy';
import { DynSTR } from '../DynSTR';

const become = (platform: 'android' | 'ios' | 'web') => {
  // A browser is recognised by having neither bridge, so both are emptied; otherwise the phone of
  // an earlier test would still be there.
  if (platform !== 'web') window.phone.become(platform);
  else Object.assign(window, { androidBridge: undefined, webkit: undefined });
};

/** What a page shows of a placeholder, after the cleaning. */
async function shown(name: string): Promise<HTMLElement> {
  const html = await DAOProxy.replaceHTMLByValuePromise(`<div><span class="${name}"></span></div>`);
  return new DOMParser().parseFromString(cleanHtml(html), 'text/html').body;
}

const fails = () => Promise.reject(new Error('no answer'));

beforeEach(async () => {
  // The cleaning lets frames through by these hosts, so the video test below depends on them.
  Object.assign(settings, {
    socialPagesLink: 'https://social.example/',
    youtubePlayerHost: 'https://tube.example',
    vimeoPlayerHost: 'https://film.example',
  });
  replaceStrings(en);
  CachedVariable.clearAllAndReset();
  // The page of this app stands second, so that taking the first entry instead of looking up the
  // package would give "other.html" and fail.
  await openTestCourse({ localized: { FB_INVITE_APPLINKS: [{ 'org.example.other': 'other.html' }, { 'org.example.app': 'own.html' }] } });
});
afterEach(() => vi.restoreAllMocks());

it.each(['mlForm', 'formCertificate', 'htmlVideoTutorial', 'btnLikeFaceBookPage'])('%s says that it needs a network', async (name) => {
  vi.spyOn(Device, 'isOnline').mockReturnValue(false);
  // The whole text has to match, so nothing of the form, player or button may stand beside the
  // notice.
  expect((await shown(name)).textContent).toBe(en.needConnectionForThisPage);
});

it('the newsletter form has what the app knows of the learner, as text', async () => {
  // Put into the markup unescaped, the quote would end the attribute and the rest would become an
  // image. Read back from the parsed input, the name has to be the same text.
  const name = 'Ann"><img src=x>';
  CachedVariable.clearCacheAndSetForName('firstname', name);
  const form = await shown('mlForm');
  expect(Array.from(form.querySelectorAll<HTMLInputElement>('.mlFieldSet input'), ({ id, value }) => [id, value])).toEqual([
    ['fname', name],
    ['email', ''],
  ]);
});

// Without a name only the field and its save button work; with one, only the two buttons for the
// certificate do. The quotes in the second name also test the escaping in the attribute.
it.each([
  // stored name → what can be used
  ['', ['fullname', 'btn btn-save-fullname']],
  ['Ann "A" Lee', ['btn btn-preview-certificate', 'btn btn-get-certificate']],
])('the certificate form with the name %j', async (name, enabled) => {
  CachedVariable.clearCacheAndSetForName('fullname', name);
  const form = await shown('formCertificate');
  expect(Array.from(form.querySelectorAll('.certificate_field :enabled'), ({ className }) => className)).toEqual(enabled);
  expect(form.querySelector('input')!.placeholder).toBe(name || en.provideFullNameMsg);
});

// A Kindle gets the other player although it is an Android device, and a computer gets a link
// instead of a frame. `^=` leaves open which parameters follow "autoplay=1&".
it.each([
  ['ios', false, 'iframe[sandbox][src^="https://tube.example/embed/KavaTriloEn?autoplay=1&"]'],
  ['android', true, 'iframe[src="https://film.example/video/0"]'],
  ['web', false, 'a[href="#video-tutorial"]'],
] as const)('the video on %s, on a Kindle: %j', async (platform, isKindle, selector) => {
  become(platform);
  vi.spyOn(Device, 'isKindleFire', 'get').mockReturnValue(isKindle);
  expect((await shown('htmlVideoTutorial')).querySelector(selector)).not.toBeNull();
});

// The first address begins with the same characters as the permitted host, so comparing only the
// start of the text would let it in. The frame goes, and the text around it stays: "ab".
it.each(['src="https://tube.example.other.example/embed/1"', 'src="/index.html"', 'srcdoc="<p>a</p>"'])(
  'content gets no other frame: %s',
  (attribute) => expect(cleanHtml(`a<iframe ${attribute}></iframe>b`)).toBe('ab'),
);

// A failed question counts as "no" and leads to the web address. On Android the web address is
// used even when the answer is yes.
it.each([
  ['ios', async () => ({ value: true }), 'fb://profile/0'],
  ['ios', fails, 'https://social.example/KavaTrilo'],
  ['android', async () => ({ value: true }), 'https://social.example/KavaTrilo'],
] as const)('the social page opens in its app where an iPhone has that: %s, %#', async (platform, canOpenUrl, address) => {
  become(platform);
  vi.spyOn(window.phone.plugins.AppLauncher!, 'canOpenUrl').mockImplementation(canOpenUrl);
  expect((await shown('btnLikeFaceBookPage')).querySelector('a')!.getAttribute('href')).toBe(address);
});

// The course's own invitation page needs both an iPhone and a known package; otherwise the general
// page of the language is taken. The App Store id does not depend on the package, and a browser
// has none of the three.
it.each([
  // platform, the phone tells the package → package, id in the App Store, invitation page
  ['ios', true, 'org.example.app', en.appId_ios_es, 'own.html'],
  ['ios', false, '', en.appId_ios_es, 'invite-es.html'],
  ['android', true, 'org.example.app', en.appId_ios_es, 'invite-es.html'],
  ['web', true, '', '', ''],
] as const)('the installed app on %s, told: %j', async (platform, isTold, name, storeId, page) => {
  become(platform);
  if (!isTold) vi.spyOn(window.phone.plugins.App!, 'getInfo').mockImplementation(fails);
  expect(await DynSTR.getAppPackage()).toBe(name);
  expect(await DynSTR.getAppStoreAppId()).toBe(storeId);
  // An empty page must give an empty link, not the bare base address, hence the `&&`.
  expect(await DynSTR.getFacebookInviteAppLink()).toBe(page && CONST.remoteAppLinkURL + page);
});

it('presents another course with the way to its app', () => {
  become('ios');
  const place = document.implementation.createHTMLDocument().body;
  render(DynSTR.getDownloadAppWithIconTemplate('en-vorl'), place);
  expect(place.querySelector('a')!.href).toBe(`https://apps.apple.com/app/id${en['appId_ios_en-vorl']}`);
  expect(place.textContent.trim()).toBe(`Switch to ${en['LngName_en-vorl']}`);
  render(DynSTR.getDownloadAppWithIconTemplate('en-vorl', true, 'chosen'), place);
  expect(place.querySelector('.checkmark.chosen')).not.toBeNull();
});
