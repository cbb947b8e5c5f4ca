import { unlessAborted } from '../../platform/unlessAborted';
import { Logger } from '../base/Logger';
import { CONST } from '../constants/Constants';
import { DB } from '../database/DB';
import { DBSQL } from '../database/DBSQL';
import { Device } from '../device/Device';
import { FileSystem } from '../files/FileSystem';
import { Localization } from '../localization/Localization';
import { SwitchError } from './SwitchError';

const folderOf = (course: string) => `Kavatrilo/${course}/content`;
const fileOf = (course: string, translation: string) => `zorv_content_${translation}_${course}.json`;

/** Brings another course's content files to an iPhone, and opens that course's database. It shows no error of its own. */
export const ContentDownloader = {
  /** Of a course's interface languages, those whose file is not on the device. A monolingual course has one file. */
  async missingTranslations(course: string, offered: string[]): Promise<string[]> {
    const codes = offered.length ? offered : [Localization.getOnlyTranslation()];
    const present = await Promise.all(codes.map((code) => FileSystem.fileExists(`${folderOf(course)}/${fileOf(course, code)}`)));
    return codes.filter((_, place) => !present[place]);
  },

  checkIfJSONContentExistsLocally: async (course: string, offered: string[]): Promise<boolean> =>
    (await ContentDownloader.missingTranslations(course, offered)).length === 0,

  /** Side by side, under one time limit. Rejects with a `SwitchError`, and stops the other transfers then. */
  async download(course: string, translations: string[], testingMode: boolean): Promise<void> {
    if (translations.length && !Device.isOnline()) throw new SwitchError('offline');
    const stop = () => FileSystem.stopDownload(folderOf(course));
    const limit = setTimeout(stop, CONST.FETCH_CONTENT_FILES_FOR_APP_SWITCH_TIMEOUT);
    try {
      await Promise.all(translations.map((translation) => downloadSingleJSONFile(course, translation, testingMode)));
    } catch (error) {
      stop();
      throw new SwitchError('download', error);
    } finally {
      clearTimeout(limit);
    }
  },

  /** Resolves when the active course's database is in use. When it rejects, the one before still is, and stays so. */
  async waitForDBSwitch({ rebuildContent, takeOver }: { rebuildContent: boolean; takeOver: boolean }): Promise<void> {
    Logger.info(`APP_SWITCH: wait for DB switch to: ${Localization.getAppVersion()}`);
    const before = DBSQL.database;
    const isInUse = () => DBSQL.database !== before;
    const control = new AbortController();
    const { signal } = control;
    const limit = setTimeout(() => isInUse() || control.abort(new Error('no database in time')), CONST.SWITCH_APPS_DATABASE_RELOAD_TIMEOUT);
    try {
      await unlessAborted(DB.init({ forceRecreate: true, rebuildContent, signal, takeOver }), signal);
    } catch (error) {
      if (!isInUse()) throw error;
      // There is no way back: the variables are those of the new course by now.
      Logger.error(`APP_SWITCH: the database is open, but: ${error}`);
    } finally {
      clearTimeout(limit);
    }
  },
};

async function downloadSingleJSONFile(course: string, translation: string, testingMode: boolean): Promise<void> {
  const locate = testingMode ? CONST.getUpdatedContentTestOnlyForAppSwitchingLocation : CONST.getUpdatedContentForAppSwitchingLocation;
  const fileName = fileOf(course, translation);
  await FileSystem.saveFileToDisk(locate(Device.getPlatform(), course, translation), folderOf(course), fileName);
  Logger.info(`ContentDownloader: success for file: ${fileName}`);
}
