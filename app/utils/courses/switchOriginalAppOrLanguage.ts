import { hashHistory } from '../../platform/hashHistory';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { ZORV } from '../base/ZORV';
import { CONST } from '../constants/Constants';
import { DBDAOStats } from '../database/DBDAOStats';
import { DynValues } from '../database/DynValues';
import { ContentError } from '../database/opening/contentFiles';
import { shipsWithBuild } from '../database/opening/latestContent';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Session } from '../learning/Session';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';
import { Notifications } from '../native/Notifications';
import { Tutorial } from '../social/Tutorial';
import { SoundSynthesis } from '../sound/SoundSynthesis';
import { DBSync } from '../sync/DBSync';
import { ContentDownloader } from './ContentDownloader';
import { editionOf, isBuilt } from './editions';
import { languageForCourse } from './languageForCourse';
import { SwitchError } from './SwitchError';
import { switchMarkers } from './switchMarkers';

export type SwitchOptions = {
  /** The course id is meant as it is given, and the content is loaded anew. */
  isFullEdition: boolean;
  /** The return to the last course at the start: the learner has done nothing yet in the one that is left. */
  isAppReload?: boolean;
  /** Whether to take the course from another tab that has it open. */
  takeOver?: boolean;
};

/** All that a failed switch puts back. The strings are a copy, so that this needs no network. */
const present = () => ({
  record: Localization.LOCALIZED,
  course: Localization.getAppVersion(),
  language: Localization.getLoadedTranslationLang()!,
  strings: { ...STR },
  wasOpen: ZORV.isDbReady(),
});
type Before = ReturnType<typeof present>;

/**
 * Makes another course the active one: its record, its strings, its database. When it rejects, all is as it was.
 * After a success `ZORV.course` is closed, for the caller to have the course opened.
 */
export async function switchOriginalAppOrLanguage(course: string, options: SwitchOptions): Promise<void> {
  const target = editionOf(course, options.isFullEdition);
  const before = present();
  if (target === before.course) return;
  if (!options.isAppReload) await putCourseAway();
  switchMarkers.open();
  ZORV.course.close();
  try {
    await swapRecord(target);
    await loadStrings(before);
    await openDatabase(needsRebuild(course, options), options);
  } catch (error) {
    restore(before, error);
    throw error;
  }
  keepForNextStart();
  restartServices(options);
  refreshUI(before, options);
}

/** What only memory has of a course goes into its own database. */
async function putCourseAway(): Promise<void> {
  keepForNextStart();
  await Session.saveStatReviewTime().catch((error) => Logger.error(`APP_SWITCH: the review time is not saved: ${error}`));
  await Session.saveReviewedCards().catch((error) => Logger.error(`APP_SWITCH: the reviewed cards are not saved: ${error}`));
  await DBDAOStats.saveCardsUserStats().catch((error) => Logger.error(`APP_SWITCH: the day's figures are not saved: ${error}`));
}

function keepForNextStart(): void {
  switchMarkers.keepActiveCourse();
  const language = Localization.getLoadedTranslationLang()!;
  if (Localization.isLangInSupportedTranslation(language)) LocalParams.setUserTranslationLang(language, Localization.getAppVersion());
}

async function swapRecord(target: string): Promise<void> {
  if (!isBuilt(target)) throw new Error('The build does not have this course');
  const record = await Localization.getLocalizedJSONFetchOnly(target).catch((error) => {
    throw Device.isWeb && !Device.isOnline() ? new SwitchError('offline', error) : error;
  });
  Localization.previousLocalized = Localization.LOCALIZED;
  Localization.LOCALIZED = record;
  if (Localization.getAppVersion() !== target) throw new Error(`The record of ${target} is that of another course`);
}

/** Before the database, which is filled in their language. Each course has a table of its own, also in the same language. */
async function loadStrings(before: Before): Promise<void> {
  const language = languageForCourse(Localization.LOCALIZED, {
    loaded: before.language,
    saved: LocalParams.getUserTranslationLang(Localization.getAppVersion()),
    system: Localization.getNavigatorLang(),
    isExam: Localization.isExam(),
    wasMonolingual: before.record.TRANSLATION_AVAILABLE.length === 0,
  });
  Localization.useStrings(language, await Localization.readStrings(language));
  if (language !== before.language) Localization.trigger('AppSwitchChangeUI', language);
}

function needsRebuild(asked: string, { isFullEdition, isAppReload }: SwitchOptions): boolean {
  const isShippedLite = Localization.getOriginallyShippedLocalized().LITE_VERSION;
  if (isFullEdition) return !isAppReload || Device.isIOS || isShippedLite;
  const isContainer = asked.replace(/-lite$/, '') === CONST.SWITCH_APPS.BASE_LANGUAGE;
  return isContainer || (Device.isAndroid && isShippedLite && Localization.LOCALIZED.LITE_VERSION);
}

/** A downloaded file that proves damaged is fetched again, once. */
async function openDatabase(rebuildContent: boolean, { takeOver = false }: SwitchOptions): Promise<void> {
  const course = Localization.getAppVersion();
  const { TRANSLATION_AVAILABLE, TEST_ONLY } = Localization.LOCALIZED;
  const missing = shipsWithBuild() ? [] : await ContentDownloader.missingTranslations(course, TRANSLATION_AVAILABLE);
  await ContentDownloader.download(course, missing, TEST_ONLY);
  Localization.trigger('APPChangeSuccess', missing.length > 0);
  try {
    await ContentDownloader.waitForDBSwitch({ rebuildContent, takeOver });
  } catch (error) {
    if (shipsWithBuild() || !(error instanceof ContentError && error.code === 'damaged')) throw error;
    await ContentDownloader.download(course, [Localization.getContentTranslation()], TEST_ONLY);
    await ContentDownloader.waitForDBSwitch({ rebuildContent, takeOver });
  }
}

/** The styles change only at the end of a switch, so they need no putting back. */
function restore({ record, language, strings, wasOpen }: Before, error: unknown): void {
  Logger.warn(`APP_SWITCH: something went wrong, restore previous data: ${error}`);
  Localization.LOCALIZED = record;
  Localization.useStrings(language, strings);
  switchMarkers.close();
  if (wasOpen) {
    ZORV.course.open();
    // For the routes that have come meanwhile.
    ZORV.trigger('dbIsReady');
    void DynValues.refreshValues();
  }
  if (SwitchError.has(error, 'offline')) Localization.trigger('AppSwitchOffline');
  else Localization.trigger('AppSwitchFailure', SwitchError.has(error, 'download') ? { download_error: true } : undefined);
}

/** The order is fixed: the counts come first, so that none of the course that was left remains. */
function restartServices({ isAppReload }: SwitchOptions): void {
  Session.forgetCourse();
  void DynValues.refreshValues();
  // A restart gives the learner no more cards to review.
  if (!isAppReload) void DynValues.resetReviewLimit();
  DBSync.init(false);
  void Notifications.initAndRefresh();
  Tutorial.init();
  SoundSynthesis.trigger('UpdateAppSettings');
}

/** A page that is loaded again stays at its address. */
function refreshUI({ record, course }: Before, { isAppReload }: SwitchOptions): void {
  switchMarkers.close();
  Localization.updateCSS(record.TYPE_VERSION, course, record.LANGUAGE_ORIGINAL);
  Localization.trigger('APPChangeRefreshUI');
  if (isAppReload || /^(index)?$|startwizard/.test(hashHistory.route())) Localization.trigger('APPChangeRefreshPageTitle');
  else {
    UI.leaveWithoutAsking();
    ZORV.trigger('gotoURL', 'index');
  }
}
