import { clock } from '../../platform/clock';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';

const KEPT_MS = 120_000;
const LIMIT_MS = 10_000;

export type ConfigValue = { [name: string]: unknown; emailDomains: string[] };

const kept = new Map<string, ConfigValue>();
let lastCheckMs: number | undefined;

/** Values that the server can change without a new build of the app. */
export const Configuration = {
  /**
   * An answer is kept for two minutes, counted for all keys together. `onWait` is called when the server has to be asked.
   * A failed request leaves the older answer for the next call.
   */
  async getConfigValue(key: string, { onWait }: { onWait?: () => void } = {}): Promise<ConfigValue> {
    const now = clock.now();
    lastCheckMs ??= now;
    const isOld = now - lastCheckMs > KEPT_MS;
    if (isOld) lastCheckMs = now;
    const known = kept.get(key);
    if (known && !isOld) return known;
    onWait?.();
    const value = await fetchValue(key);
    kept.set(key, value);
    return value;
  },
};

async function fetchValue(configKey: string): Promise<ConfigValue> {
  const { VERSION, LANGUAGE_ORIGINAL, TYPE_VERSION, LITE_VERSION } = Localization.LOCALIZED;
  const form = {
    version: VERSION,
    languageOriginal: LANGUAGE_ORIGINAL,
    typeVersion: TYPE_VERSION ?? '',
    isLite: String(LITE_VERSION),
    configKey,
  };
  const host = Device.getPlatform() === 'android' ? CONST.zorvSyncFallbackURL : CONST.zorvSyncBaseUrl;
  const response = await fetch(`${host}/api/get-config`, {
    method: 'POST',
    body: new URLSearchParams(form),
    signal: AbortSignal.timeout(LIMIT_MS),
  });
  if (!response.ok) throw new Error(`The server answered ${response.status}`);
  const answer: { emailDomains?: unknown } = await response.json();
  const domains = Array.isArray(answer.emailDomains) ? answer.emailDomains : [];
  return { ...answer, emailDomains: domains.filter((domain) => typeof domain === 'string') };
}
