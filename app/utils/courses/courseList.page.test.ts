import { afterEach, expect, it, vi } from 'vitest';
import { Localization } from '../localization/Localization';
import { CachedVariable } from '../variables/CachedVariable';
import { getAvailableAppsInfoWithLabels } from './courseList';

const liteRecord = {
  LANGUAGE_ORIGINAL: 'es',
  LITE_VERSION: true,
  BUILT_COURSES: ['es-lite', 'en-vyx', 'en-nuvk'],
  FURTHER_HOSTED_APP_DOMAINS: ['vyx', 'nuvk'].map((firm) => ({ app: `en-${firm}`, lang: 'en', domains: [`${firm}.example`] })),
};

afterEach(() => void vi.unstubAllGlobals());

it.each([
  ['', ['es', 'es']],
  ['ana@sales.VYX.example', ['en', 'en-vyx', 'es', 'es']],
  ['vyx.example@not-nuvk.example', ['es', 'es']],
])('the address "%s" sees the headings and courses %j', async (email, names) => {
  await Localization.init();
  vi.stubGlobal('fetch', async () => Response.json(liteRecord));
  await Localization.loadShippedLocalized();
  CachedVariable.clearCacheAndSetForName('userEmail', email);
  expect(getAvailableAppsInfoWithLabels().map(({ name }) => name)).toEqual(names);
});
