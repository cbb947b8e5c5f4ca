import { afterEach, expect, it, vi } from 'vitest';
import { Device } from './Device';

// What the phone shell puts into the page before anything else runs.
vi.hoisted(() => {
  const methods = ['getInfo', 'getId'].map((name) => ({ name, rtype: 'promise' }));
  const nativePromise = async (_plugin: string, method: string) =>
    method === 'getId' ? { identifier: 'a1' } : { model: 'iPad13,4', osVersion: '16.2.1' };
  Object.assign(window, { Capacitor: { PluginHeaders: [{ name: 'Device', methods }], nativePromise } });
});

const agents = {
  mac: 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 (KHTML, like Gecko)',
  iPhone: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15 Version/17.4 Mobile/15E148 Safari/604.1',
  android: 'Mozilla/5.0 (Linux; Android 10; K) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/125.0.0.0 Mobile Safari/537.36',
};

const startIn = (place: 'browser' | 'android' | 'ios', agent: keyof typeof agents, version = '') => {
  const text = version ? agents[agent].replace(/17_4|10(?=;)/, version) : agents[agent];
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(text);
  if (place === 'android') vi.stubGlobal('androidBridge', {});
  if (place === 'ios') vi.stubGlobal('webkit', { messageHandlers: { bridge: {} } });
  return Device.init();
};

const IOS_CLASSES = 'ios ios7andSuperiorVersion ios8andSuperiorVersion';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

it.each([
  // place, user agent → platform, classes of the page, "Android in a browser"
  ['browser', 'mac', 'web', 'web', false],
  ['browser', 'iPhone', 'web', IOS_CLASSES, false],
  ['browser', 'android', 'web', 'android', true],
  ['android', 'android', 'android', 'android', false],
  ['ios', 'iPhone', 'ios', IOS_CLASSES, false],
  ['ios', 'mac', 'ios', IOS_CLASSES, false], // an iPad
] as const)('%s shell, user agent of %s: platform %s, classes "%s"', async (place, agent, platform, classes, isAndroidChrome) => {
  await startIn(place, agent);
  expect(document.body.className).toBe(classes);
  expect([Device.getPlatform(), Device.isWeb, Device.isAndroidChrome()]).toEqual([platform, place === 'browser', isAndroidChrome]);
});

it('knows an iPad in the shell by its model, not by its user agent', async () => {
  await startIn('ios', 'mac');
  expect([Device.deviceModel, Device.isIPad()]).toEqual(['iPad13,4', true]);
  vi.unstubAllGlobals();
  await Device.init();
  expect([Device.deviceModel, Device.isIPad()]).toEqual([undefined, false]);
});

it('counts the vendor as a sign of Safari only inside the frame of the companion site', () => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agents.mac);
  vi.spyOn(navigator, 'vendor', 'get').mockReturnValue('Apple Computer, Inc.');
  expect(Device.isSafariDesktop()).toBe(false);
  vi.stubGlobal('isWeb', true);
  expect(Device.isSafariDesktop()).toBe(true);
});

it.each([
  // place, user agent, version in it → version, from 12.2 on, from 14.3 on
  ['browser', 'iPhone', '14_3_1', 14.3, true, true],
  ['browser', 'iPhone', '12_1', 12.1, false, false],
  ['browser', 'iPhone', '17', 8, false, false],
  ['ios', 'mac', '', 16.2, true, true], // an iPad
  ['browser', 'mac', '', 0, false, false],
] as const)('%s, %s "%s" has iOS %d', async (place, agent, named, ...expected) => {
  await startIn(place, agent, named);
  expect([Device.iOSversion(), Device.isIOS12Dot2orSuperiorVersion, Device.isIOS14Dot3orSuperiorVersion]).toEqual(expected);
});

it.each([
  // version → below 4, 4.0
  ['2.3.6', true, false],
  ['4.0.4', false, true],
  ['10', false, false],
])('tells Android %s', async (version, ...expected) => {
  await startIn('browser', 'android', version);
  expect([Device.isAndroid2, Device.isAndroid4dot0(), Device.isAndroidMarshmallowOrAbove()]).toEqual([...expected, false]);
});

it.each([
  ['iPhone', 375, 812, true],
  ['iPhone', 812, 375, true],
  ['iPhone', 390, 844, false],
  ['android', 375, 812, false],
] as const)('%s with a screen of %i × %i is an iPhone X: %s', async (agent, width, height, expected) => {
  await startIn('browser', agent);
  vi.stubGlobal('screen', { width, height });
  vi.stubGlobal('devicePixelRatio', 3);
  expect(Device.isIphoneX()).toBe(expected);
});
