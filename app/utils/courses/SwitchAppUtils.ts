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

  /** Resolves when the switch has ended, in whichever course. */
  async tryAppSwitch(_course: string): Promise<void> {},
};
