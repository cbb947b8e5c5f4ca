/*
 * Checks how `Configuration.getConfigValue` keeps answers, with a stubbed `fetch` and a clock set
 * by hand. The stages share one test because the kept answers and the time of the last check live
 * in the module and carry over from call to call.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { Localization } from '../localization/Localization';
import { readLocalized } from '../localization/LocalizedRecord';
import { Configuration } from './Configuration';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it('asks the server once in two minutes, and keeps the older answer when it fails', async () => {
  // Only `Date` is faked, so real timers keep running while the test decides what time it is.
  vi.useFakeTimers({ now: 0, toFake: ['Date'] });
  Localization.LOCALIZED = readLocalized({ VERSION: '11.17', LANGUAGE_ORIGINAL: 'en', LITE_VERSION: true });
  // The 7 is there to show that entries other than texts are dropped.
  let answer = () => Response.json({ emailDomains: ['firm.com', 7] });
  const server = vi.fn(async (_address: string, _request: RequestInit) => answer());
  vi.stubGlobal('fetch', server);
  const onWait = vi.fn();
  const ask = (atSeconds: number) => {
    vi.setSystemTime(atSeconds * 1000);
    return Configuration.getConfigValue('CONF_EMAIL_DOMAINS_', { onWait });
  };
  const first = { emailDomains: ['firm.com'] };

  expect(await ask(0)).toEqual(first);
  expect(await ask(60)).toEqual(first);
  expect(onWait).toHaveBeenCalledTimes(1);
  const [address, request] = server.mock.calls[0]!;
  expect(address).toMatch(/\/api\/get-config$/);
  expect(String(request.body)).toBe('version=11.17&languageOriginal=en&typeVersion=&isLite=true&configKey=CONF_EMAIL_DOMAINS_');

  // Status 200 with a body that is no JSON makes the parsing fail. At 121 seconds the answer is
  // over 120 seconds old, so the server is asked; that resets the time, and at 131 the older
  // answer is returned without a request.
  answer = () => new Response('Sorry', { status: 200 });
  await expect(ask(121)).rejects.toThrow();
  expect(await ask(131)).toEqual(first);
  answer = () => new Response('{}', { status: 500 });
  await expect(ask(242)).rejects.toThrow('500');
  answer = () => Response.json({ emailDomains: ['new.org'] });
  expect(await ask(363)).toEqual({ emailDomains: ['new.org'] });
});
