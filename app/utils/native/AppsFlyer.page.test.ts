import '../../../test/phone';
import { expect, it } from 'vitest';
import { settings } from '../../platform/settings';
import { Localization } from '../localization/Localization';
import { AppsFlyer } from './AppsFlyer';

const { phone } = window;
const takeCalls = () => phone.calls.splice(0).flatMap(({ plugin, method }) => (plugin === 'Network' ? [] : method));

it('starts only with a key, again after a failure, and then no more; an iPhone asks about tracking each time', async () => {
  expect([AppsFlyer.hasPluginInstalled(), await AppsFlyer.init(), takeCalls()]).toEqual([false, false, []]);

  Object.assign(Localization.LOCALIZED, { APPSFLYER_KEY: 'key' });
  settings.appStoreId = '42';
  const plugin = phone.plugins.AppsFlyerPlugin!;
  const { initSDK } = plugin;
  plugin.initSDK = () => Promise.reject(new Error('no network'));
  expect(await Promise.all([AppsFlyer.init(), AppsFlyer.init()])).toEqual([false, false]);
  expect(phone.calls[0]!.options).toEqual({ devKey: 'key', isDebug: false, appID: '42', waitForATTUserAuthorization: 10 });
  expect(takeCalls()).toEqual(['initSDK']);

  plugin.initSDK = initSDK!;
  phone.become('ios');
  phone.learner.agrees = false;
  expect(await AppsFlyer.init()).toBe(true);
  phone.plugins.AppTrackingTransparency!.getStatus = () => Promise.reject(new Error('unknown'));
  expect(await AppsFlyer.init()).toBe(true);
  expect(takeCalls()).toEqual(['getStatus', 'initSDK', 'getStatus']);

  await AppsFlyer.logEvent('signed', { how: 'mail' });
  expect(phone.calls[0]!.options).toEqual({ eventName: 'signed', eventValue: { how: 'mail' } });
});
