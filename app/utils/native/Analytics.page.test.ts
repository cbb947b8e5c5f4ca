import '../../../test/phone';
import { expect, it } from 'vitest';
import { settings } from '../../platform/settings';
import { ZORV } from '../base/ZORV';
import { openTestCourse } from '../database/testCourse';
import { CachedVariable } from '../variables/CachedVariable';
import { Analytics } from './Analytics';

const takeReports = () => (globalThis.dataLayer?.splice(0) ?? []).map((command) => [...(command as unknown[])]);

it('is silent without an id and before the variables, and then reports neither a query nor an e-mail address', async () => {
  window.phone.become('web');
  await openTestCourse();
  await Analytics.setup();
  Object.assign(settings, { analyticsId: 'G-1', analyticsScript: 'data:text/javascript,//' });
  const ready = Analytics.setup();
  Analytics.trackEvent('search', 'early');
  expect(globalThis.dataLayer).toBeUndefined();

  const address = location.href;
  history.replaceState(null, '', '?email_hash=5ecre7');
  await Promise.all([CachedVariable.init(), ready]);
  Analytics.trackPage('accountSetup/link/canSkip/ana%40school.example?token=5ecre7');
  Analytics.trackEvent('externalsearch', 'wiktionary', 'ana@school.example', 1);
  history.replaceState(null, '', address);
  const reported = JSON.stringify(takeReports());
  expect(reported).toContain('"page":"/zorv_es/accountSetup/link/canSkip/email"');
  expect(reported).toContain(`"page_location":"${location.origin}${location.pathname}"`);
  expect(reported).not.toMatch(/5ecre7|school|early/);
});

it.each([
  [' 7 cards', 7],
  ['11.17', 11],
  ['abc', 0],
  [undefined, 0],
])('the value %j is reported as %d', (given, value) => {
  Analytics.trackEvent('search', 'x', '¿y?', given);
  expect(takeReports()).toEqual([['event', 'x', { event_category: 'zorv_es/search', event_label: '¿y?', value }]]);
});

it('a phone reports one launch at the start and one a resume, however often a course is opened', async () => {
  window.phone.become('android');
  Analytics.init();
  Analytics.init();
  ZORV.trigger('app-resumed');
  const launches = () => dataLayer!.filter((command) => (command as unknown[])[1] === 'launch');
  await expect.poll(launches).toHaveLength(2);
});
