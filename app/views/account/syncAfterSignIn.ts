import { Level } from '../../models/Level';
import { SwitchAppUtils } from '../../utils/courses/SwitchAppUtils';
import { Device } from '../../utils/device/Device';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { DynSTR } from '../../utils/placeholders/DynSTR';
import { DBSync } from '../../utils/sync/DBSync';
import { hasFailed } from '../../utils/sync/SyncReport';
import type { LoadingState } from './LoadingState';

const LEVEL_IN_HOSTED_EDITION = 10;

type Options = {
  isNewAccount: boolean;
  /** A success is not told. */
  isQuiet: boolean;
  /** Id of the client's edition that the address belongs to. */
  hostedEdition?: string;
};

/** The one sync that follows a sign-in. Resolves when the learner has read its result. */
export async function syncAfterSignIn({ isNewAccount, isQuiet, hostedEdition }: Options, loading: LoadingState): Promise<void> {
  loading.set(STR.synchronizeInProgress);
  // It has logged a failure. The progress matters more than the list of courses.
  await SwitchAppUtils.fetchExistingAppsInfo().catch(() => {});
  await DBSync.whenFree();
  const report = await DBSync.syncNow({ forceSync: true });
  loading.unset();
  if (hasFailed(report)) await loading.ask({ message: STR.syncKoMsg });
  else if (report.outcome !== 'synced') return;
  else if (Device.isIOS && hostedEdition && hostedEdition !== Localization.getAppVersion()) await switchEdition(hostedEdition, loading);
  else if (!isQuiet) await loading.ask({ message: isNewAccount ? STR.createAccountSuccessfullMsg : STR.syncSuccessfullMsg });
}

async function switchEdition(course: string, loading: LoadingState): Promise<void> {
  const APP_NAME = DynSTR.getAppFullNameLabel(course, Localization.LOCALIZED.LANGUAGE_ORIGINAL) ?? course;
  await loading.ask({ message: { key: 'msgSwitchEnterpriseAccount', values: { APP_NAME } }, btnOK: 'OK' });
  await SwitchAppUtils.switchTo(course);
  if (Localization.getAppVersion() === course && !Level.getCurrentLevel()) await Level.setCurrentLevel(LEVEL_IN_HOSTED_EDITION);
}
