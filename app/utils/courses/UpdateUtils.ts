import { clock } from '../../platform/clock';
import { getDaysBetweenDates } from '../base/dates';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { CONST } from '../constants/Constants';
import { DBCreator } from '../database/DBCreator';
import { DynValues } from '../database/DynValues';
import { ContentError, updateFolder } from '../database/opening/contentFiles';
import { exportDateParam } from '../database/opening/exportDate';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';
import { SoundDownloader } from '../sound/SoundDownloader';
import { CachedVariable } from '../variables/CachedVariable';
import { fetchMarker, toNumber } from './markers';

const { HAS_DONE_CONTENT_UPDATE, LAST_CONTENT_UPDATE_CHECK } = CONST.VARIABLE;
const MASK_LIMIT_MS = 20_000;

/** Content and sounds that were published after the build. */
export const UpdateUtils = {
  /** The date of newer content in ms, if there is some that this version can load. Without `force` a recent check is not repeated. */
  async canPerformContentUpdate(force: boolean): Promise<number | undefined> {
    const { BUILD_NUMBER, VERSION } = Localization.LOCALIZED;
    if (!BUILD_NUMBER || (!force && wasCheckedRecently())) return undefined;
    const course = Localization.getAppVersion();
    const marker = await fetchMarker(CONST.getUpdatedContentTimestamp(Device.getPlatform(), updateFolder(course)));
    // The marker says nothing about a course that the learner has gone to meanwhile.
    if (marker === undefined || course !== Localization.getAppVersion()) return undefined;
    LocalParams.setParam(lastCheckParam(), clock.now());
    await note(LAST_CONTENT_UPDATE_CHECK, clock.now());

    const [dateMs = Number.NaN, minVersion = 0] = marker.split(';').map(toNumber);
    const savedMs = toNumber(LocalParams.getParam(exportDateParam(Localization.getGeneralAppVersion())));
    const isNewer = dateMs > (Number.isNaN(savedMs) ? Number(BUILD_NUMBER) * 1000 : savedMs);
    return isNewer && (!minVersion || toNumber(VERSION) >= minVersion) ? dateMs : undefined;
  },

  /** Tells a check that found nothing from one that got no answer. */
  hasCheckedSince: (timeMs: number): boolean => toNumber(LocalParams.getParam(lastCheckParam())) >= timeMs,

  /** Whether the learner wants it. */
  async requestAuthorizationForUpdate(): Promise<boolean> {
    const question = { title: STR.newContentAvailableTitle, message: STR.msgAskLoadLatestContent, btnOK: STR.Yes, btnNO: STR.No };
    return (await UI.ask(question)) === 'ok';
  },

  /** Asks the learner, and loads the content on a yes. */
  async offerContentUpdate(contentDateMs: number): Promise<void> {
    const course = Localization.getAppVersion();
    if (await UpdateUtils.requestAuthorizationForUpdate()) await UpdateUtils.updateAppContent(contentDateMs, course);
  },

  /** Loads the content published for the course and tells the learner how it went. After a failure the old content is still there. */
  async updateAppContent(contentDateMs: number, course: string): Promise<void> {
    UI.busy(STR.whileLoadingCaption, MASK_LIMIT_MS);
    try {
      await DBCreator.getUpdatedContentFromS3(contentDateMs, course);
    } catch (error) {
      return reportFailure(error, course);
    }
    Localization.trigger('contentUpdated');
    void DynValues.refreshValues();
    UI.idle();
    void UI.ask({ message: STR.msgContentUpdateOK });
    await note(HAS_DONE_CONTENT_UPDATE, contentDateMs);
    await UpdateUtils.checkIfNeedToUpdateSoundVersion();
  },

  /** Downloads all sounds again when newer ones are published. Sounds that were never downloaded are not fetched here. */
  async checkIfNeedToUpdateSoundVersion({ isContentSwitch = false, askFirst = false } = {}): Promise<void> {
    const installed = SoundDownloader.getSoundsVersionNumber();
    if (Number.isNaN(toNumber(installed))) return;
    const course = Localization.getAppVersion();
    const published = (await UpdateUtils.getLatestContentUploaded2S3SoundVersion(isContentSwitch))?.trim();
    if (!published || Number.isNaN(toNumber(published)) || UpdateUtils.shouldSkipVersionFromS3(installed, published)) return;
    if (askFirst && !(await UpdateUtils.requestAuthorizationForUpdate())) return;
    if (course === Localization.getAppVersion())
      await SoundDownloader.downloadAllSounds(published, { alsoPackSounds: true, force: true, isLiteSounds: false });
    else if (askFirst) void UI.ask({ message: STR.msgContentOfOtherCourse });
  },

  getLatestContentUploaded2S3SoundVersion(isContentSwitch: boolean): Promise<string | undefined> {
    const platform = Device.getPlatform();
    return fetchMarker(
      CONST.getUpdatedContentSoundVersion(platform, Localization.getAppVersion(), isContentSwitch, Localization.LOCALIZED.TEST_ONLY),
    );
  },

  shouldSkipVersionFromS3: (savedVersion: string | null | undefined, publishedVersion: string): boolean =>
    toNumber(publishedVersion) <= toNumber(savedVersion),

  /** Fetches the account's courses from the sync server. */
  restoreAppsInfo: async () => (await import('./restoreAppsInfo')).restoreAppsInfo(),

  /** The date of the newest content on any of the learner's devices in ms, -1 when it is not known. */
  getBuiltInExportDate(): unknown {
    const date = CachedVariable.getValueOrNull(CONST.ZORV_CONTENT_EXPORT_DATE) ?? -1;
    return Number.isNaN(toNumber(date)) ? date : toNumber(date);
  },
};

const lastCheckParam = (course = Localization.getAppVersion()) =>
  Device.isIOS ? `${LAST_CONTENT_UPDATE_CHECK}_${course}` : LAST_CONTENT_UPDATE_CHECK;

/** Calendar days count, not hours. */
function wasCheckedRecently(): boolean {
  const lastCheck = new Date(toNumber(LocalParams.getParam(lastCheckParam())));
  return getDaysBetweenDates(new Date(clock.now()), lastCheck) < CONST.ZORV_UPDATED_CONTENT_S3.CHECK_FOR_UPDATES_INTERVAL_IN_DAYS;
}

/** The course's next start asks again. */
async function reportFailure(error: unknown, course: string): Promise<void> {
  Logger.warn(`The content is not updated: ${error}`);
  UI.idle();
  const isLeft = error instanceof ContentError && error.code === 'otherCourse';
  void UI.ask({ message: isLeft ? STR.msgContentOfOtherCourse : STR.msgContentUpdateNOK });
  LocalParams.removeParam(lastCheckParam(course));
  await note(LAST_CONTENT_UPDATE_CHECK, 0);
}

/** These variables only inform: no check depends on them, so none fails with them. */
const note = (name: string, timeMs: number) =>
  CachedVariable.set(name, timeMs).catch((error) => Logger.warn(`${name} is not stored: ${error}`));
