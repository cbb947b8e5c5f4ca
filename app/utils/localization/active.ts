import { Emitter } from '../../platform/Emitter';
import type { EvergreenTitle } from '../constants/notifications';
import { type Localized, readLocalized } from './LocalizedRecord';
import { STR } from './STR';

/** The re-engagement message of that title is due. */
type EvergreenEvents = Record<EvergreenTitle, { nbCardsToReview: number }>;

type LocalizationEvents = EvergreenEvents & {
  /** A string table is in use; comes before each of the other two. */
  STRSuccess: void;
  /** The first table is there: the app can open the database. */
  STRLoaded: void;
  /** Another interface language is in use: screens draw their texts anew. */
  STRChanged: void;
  /** True while the course's texts are built in another language: nothing may lead to a screen that reads them. */
  rebuildingContent: boolean;
  /** Another course is in use: screens draw themselves anew. */
  APPChangeRefreshUI: void;
  /** Follows it where the screen on show stays: home, the start wizard, or whatever a reload has opened. */
  APPChangeRefreshPageTitle: void;
  /** The course that a switch goes to has brought this interface language. */
  AppSwitchChangeUI: string;
  /** Its content files are there. True when some had to be downloaded. */
  APPChangeSuccess: boolean;
  /** The switch has failed, and the previous course is active again. */
  AppSwitchFailure: { download_error: true } | undefined;
  /** In place of that, when the device is offline and lacks what the course needs. */
  AppSwitchOffline: void;
  /** Around the return to the last course at the start. */
  AppSwitchAppReloadStarted: void;
  AppSwitchAppReloadEnded: void;
  /** The app on this phone has come from a version after which to look for newer content, in so many milliseconds. */
  forceDBReloadDueToUpgrade: { delay: number };
  /** The database holds newer content than a moment ago. */
  contentUpdated: undefined;
};

/** The active course and interface language. */
class Active extends Emitter<LocalizationEvents> {
  readonly STR = STR;
  /** The record of the active course. Full of defaults until the shipped one has been read. */
  LOCALIZED: Localized = readLocalized({});
  /** The record that a failed course switch puts back. */
  previousLocalized: Localized = this.LOCALIZED;
  /** Code of the loaded interface language. A monolingual course has its learned language here: ask `isMonoLingual` for its content. */
  translationLoaded?: string;
}

export const active = new Active();
