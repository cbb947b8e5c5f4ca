import { Latch } from '../../platform/Latch';
import { oneAtATime } from '../../platform/oneAtATime';
import { Logger } from '../base/Logger';
import { Device } from '../device/Device';
import { active } from './active';
import { getContentTranslation, getOnlyTranslation, getSupportedTranslation, isContainerApp, isMonoLingual } from './course';
import { getAppVersion, wasOriginallyLiteApp } from './courseRecord';
import { followInAddress, markPageLanguage } from './page';
import { readJson } from './readJson';
import { replaceStrings, STR } from './STR';
import { savedLanguage } from './savedLanguage';

/** Brings what is stored into another language; a step that fails leaves it as it was. */
type ContentStep = (translation: string) => Promise<void>;

const loaded = new Latch();
const contentSteps: ContentStep[] = [];
/** Of two quick choices the later one holds, and no content is rebuilt twice at once. */
const inTurn = oneAtATime();

/** Resolves once a string table is in use, also for who asks late. */
export const whenLoaded = (): Promise<void> => loaded.when();

export const getLoadedTranslationLang = (): string | undefined => active.translationLoaded;

/** A change of the interface language waits for these steps before it is announced. */
export const onContentLanguageChange = (step: ContentStep): void => void contentSteps.push(step);

/**
 * Loads the string table of an interface language. `firstLoad` is the load that lets the app start; any other one changes
 * the language of the running app, the course's texts included. When it fails, the old language stays.
 */
export const loadTranslation = (code: string, firstLoad: boolean, saveAs?: string): Promise<void> =>
  inTurn(async () => {
    const table = await readStrings(code);
    if (firstLoad) useStrings(code, table);
    else await change(code, table);
    if (saveAs) savedLanguage.set(saveAs);
    loaded.open();
    announceStrings(firstLoad);
  });

/** "STRLoaded" has the active course opened, so a course switch announces its table only once its database is the open one. */
export function announceStrings(firstLoad = true): void {
  announce('STRSuccess');
  announce(firstLoad ? 'STRLoaded' : 'STRChanged');
}

/** The learner chooses another interface language, for this and all later starts. */
export const changeTranslationLanguage = (code: string): Promise<void> => loadTranslation(code, false, code);

/** Starts in the course's first language, and keeps that for later starts. */
export function loadFirstTranslationAvailable(): Promise<void> {
  const code = getSupportedTranslation()[0] ?? active.LOCALIZED.LANGUAGE_ORIGINAL;
  return loadTranslation(code, true, code);
}

/** The table of the active course. The one in use stays. */
export async function readStrings(code: string): Promise<object> {
  const path = getPath(code);
  try {
    return await readJson(path);
  } catch (error) {
    Logger.error(`Error while loading translation : ${path}`);
    throw error;
  }
}

/** Nobody is told: a course switch may still take the table back. */
export function useStrings(code: string | undefined, table: object): void {
  replaceStrings(table);
  active.translationLoaded = code;
  markPageLanguage();
}

async function change(code: string, table: object): Promise<void> {
  const before = { code: active.translationLoaded, table: { ...STR } };
  useStrings(code, table);
  active.trigger('rebuildingContent', true);
  try {
    for (const step of contentSteps) await step(getContentTranslation());
  } catch (error) {
    useStrings(before.code, before.table);
    throw error;
  } finally {
    active.trigger('rebuildingContent', false);
  }
  followInAddress(code);
}

/** The language is in use by now: a listener that fails takes nothing back and keeps no other event from coming. */
function announce(event: 'STRSuccess' | 'STRLoaded' | 'STRChanged'): void {
  try {
    active.trigger(event);
  } catch (error) {
    Logger.error(`Error while setting language strings:${(error as Error).message}`);
  }
}

const isIOSShell = () => Device.getPlatform() === 'ios';

/** Where the string table of a language lies, beside the page. */
export function getPath(code: string): string {
  const { B2B, VERSION } = active.LOCALIZED;
  // A lite build ships the tables of every course in the lite folders only.
  const isInLiteFolder = isIOSShell() && !B2B && wasOriginallyLiteApp();
  const folder = getAppVersion() + (isInLiteFolder ? '-lite' : '');
  // The version keeps a browser from showing the table of an older build.
  return `data/content/${folder}/string_${tableOf(code)}.json${Device.isWeb ? `?${VERSION}` : ''}`;
}

function tableOf(code: string): string {
  const all = getOnlyTranslation();
  if (isMonoLingual()) return all;
  return code === all && isIOSShell() && !isContainerApp() ? 'en' : code || 'en';
}
