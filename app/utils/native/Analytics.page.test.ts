import { expect, it } from 'vitest';
import { settings } from '../../platform/settings';
import { Analytics } from './Analytics';

it('is silent without an id, and with one reports neither a query nor an e-mail address', () => {
  const report = () => {
    Analytics.setup();
    Analytics.trackPage('accountSetup/link/canSkip/ana%40school.example?token=5ecre7');
    return JSON.stringify(globalThis.dataLayer);
  };
  expect(report()).toBeUndefined();

  Object.assign(settings, { analyticsId: 'G-1', analyticsScript: 'data:text/javascript,//' });
  const address = location.href;
  history.replaceState(null, '', '?email_hash=5ecre7');
  const reported = report();
  history.replaceState(null, '', address);
  expect(reported).toContain('accountSetup/link/canSkip/email');
  expect(reported).toContain(`"page_location":"${location.origin}${location.pathname}"`);
  expect(reported).not.toMatch(/5ecre7|school/);
});
