/*
 * Runs the yes-or-no rules of the user agent module over sample agents and demands the exact set
 * that says yes. A rule that begins to match a foreign browser therefore fails here just as one
 * that no longer matches its own. The rules are gathered from the module's exports, so a new one
 * takes part without being listed.
 */
import { expect, it } from 'vitest';
import * as rules from './userAgent';

const webKit = 'AppleWebKit/537.36 (KHTML, like Gecko)';
/**
 * `androidStock` counts as native because it has the stock words and Chrome 30 is below 50,
 * `androidFirefox` because it names no Chrome.
 */
const agents = {
  androidChrome: `Mozilla/5.0 (Linux; Android 10; K) ${webKit} Chrome/125.0.0.0 Mobile Safari/537.36`,
  androidStock: `Mozilla/5.0 (Linux; U; Android 4.4.2; en-us) ${webKit} Version/4.0 Chrome/30.0.0.0 Mobile Safari/537.36`,
  androidFirefox: 'Mozilla/5.0 (Android 14; Mobile; rv:126.0) Gecko/126.0 Firefox/126.0',
  kindle: `Mozilla/5.0 (Linux; Android 9; KFTHW) ${webKit} Silk/120.1 like Chrome/120.0.0.0 Safari/537.36`,
  iPhone:
    'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.4 Mobile/15E148 Safari/604.1',
  iPhoneChrome:
    'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) CriOS/125.0 Mobile/15E148 Safari/604.1',
  oldIPad: 'Mozilla/5.0 (iPad; CPU OS 12_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/12.1 Mobile/15E148 Safari/604.1',
  macSafari: 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.4 Safari/605.1.15',
  windowsPhone: `Mozilla/5.0 (Windows Phone 8.1; Android 4.0; like iPhone OS 7_0_3) ${webKit} IEMobile/11.0 Mobile Safari/537`,
  desktopChrome: `Mozilla/5.0 (X11; Linux x86_64) ${webKit} Chrome/125.0.0.0 Safari/537.36`,
};

/**
 * These three answer a version, which `filter` would take for a yes, so they are left out.
 */
const { androidVersion: _android, chromeVersion: _chrome, iOSVersion: _iOS, ...tests } = rules;

// The expected names must stand in alphabetical order, because the found ones are sorted before
// they are compared.
it.each<[keyof typeof agents, (keyof typeof tests)[]]>([
  ['androidChrome', ['isAndroid']],
  ['androidStock', ['isAndroid', 'isAndroidNative', 'isSafari', 'isSafariMobile']],
  ['androidFirefox', ['isAndroidNative', 'isFirefox']],
  ['kindle', ['isAndroid', 'isKindleFire']],
  ['iPhone', ['isIOS', 'isSafari', 'isSafariMobile']],
  ['iPhoneChrome', ['isIOS', 'isIOSChrome']],
  ['oldIPad', ['isIOS', 'isSafari', 'isSafariMobile']],
  ['macSafari', ['isSafari', 'isSafariDesktop']],
  ['windowsPhone', ['isAndroidNative']],
  ['desktopChrome', []],
])('%s is told by %j and nothing else', (name, expected) => {
  const names = Object.keys(tests) as (keyof typeof tests)[];
  expect(names.filter((test) => tests[test](agents[name])).sort()).toEqual(expected);
});
