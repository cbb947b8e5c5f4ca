import { vi } from 'vitest';
import { loadShippedLocalized } from '../../localization/courseRecord';
import { Localization } from '../../localization/Localization';

/** For tests: the files that the app fetches, by a part of their address, as they are at the time. Without one, a request fails. */
export const files: Record<string, object | undefined> = {};
/** The addresses of the content files that were fetched, in order. */
export const fetched: string[] = [];

/** One category, and a card with the text. */
export const course = (text: string, exportDate = '1000') => ({
  export_date: exportDate,
  categories: [{ id: '100', name_en: 'All', name_fr: 'Tout' }],
  cards: [{ id: '1', es: text, pt: text, it: text, en: `${text} in English`, fr: `${text} in French`, category: '100' }],
});

/** Starts the app's part before the database: the course of the build, explained in English. */
export async function startSpanish(record: object = {}): Promise<void> {
  const { fetch } = window;
  vi.stubGlobal('fetch', async (address: string | URL | Request, options?: RequestInit) => {
    const path = `${address}`;
    // The engine is no file of the course.
    if (path.includes('.wasm')) return fetch(address, options);
    if (path.includes('zorv_content')) fetched.push(path);
    const [, file] = Object.entries(files).find(([part]) => path.includes(part)) ?? [];
    return file ? Response.json(file) : new Response('Not found', { status: 404 });
  });
  files['data/localized.json'] = {
    VERSION: '1.0',
    BUILD_NUMBER: '1',
    LANGUAGE_ORIGINAL: 'es',
    TRANSLATION_AVAILABLE: ['en', 'fr'],
    ...record,
  };
  files.string_ = { Save: 'Save' };
  await loadShippedLocalized();
  Localization.translationLoaded = 'en';
}
