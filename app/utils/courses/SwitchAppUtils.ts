import { Localization } from '../localization/Localization';
import { DynSTR } from '../placeholders/DynSTR';

/** A course, or the heading of the courses that follow it. */
export type CourseEntry = { name: string; label: string; isOptGroup?: boolean };

/** The way to another course. The app cannot switch yet, so the active course is the only one to choose. */
export const SwitchAppUtils = {
  getAvailableAppsInfoWithLabels(): CourseEntry[] {
    const name = Localization.getAppVersion();
    return [{ name, label: DynSTR.getAppFullNameLabel(name, Localization.LOCALIZED.LANGUAGE_ORIGINAL) ?? name }];
  },

  /** Whether the server has told this device which courses the account has. */
  hasExistingAppsInfo: (): boolean => false,
  /** Asks the server for them, and rejects when that fails. With one course there is nothing to ask. */
  async fetchExistingAppsInfo(): Promise<void> {},

  /** Resolves when the switch has ended, in whichever course. */
  async tryAppSwitch(_course: string): Promise<void> {},
};
