import { clock } from '../../platform/clock';
import { accountWait } from '../account/accountWait';
import { forgetAccount } from '../account/forgetAccount';
import { isUserLoggedIn } from '../account/isUserLoggedIn';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { ZORV } from '../base/ZORV';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';
import { DynSTR } from '../placeholders/DynSTR';
import { DBSync } from '../sync/DBSync';
import { offerLevelTest } from './offerLevelTest';
import { performAccountSynchronization } from './performAccountSynchronization';
import { switchEvents } from './switchEvents';
import { UpdateUtils } from './UpdateUtils';
import { noteActiveCourse } from './userApps';

/** The learner sees the new course first. */
const QUESTION_AFTER_MS = 1500;

/** Ends a switch: notes the new course, takes the mask away, and lets syncs go on once it is clear whose they are. */
export async function askToChangeAccount(isFullEdition: boolean): Promise<void> {
  let account: 'kept' | 'confirmed' | 'left';
  try {
    await ZORV.course.when();
    // Android asks nothing, and syncs as at any start.
    if (Device.isAndroid) DBSync.isOnHold = false;
    account = await settleAccount((await noteActiveCourse()) && mayAsk(isFullEdition));
  } finally {
    DBSync.isOnHold = false;
    UI.idle();
  }
  if (Device.isAndroid) return;
  if (account === 'left') return void openAccountSetup();
  // Offline there is nothing to tell: the switch has succeeded, and a later sync catches up.
  if (isUserLoggedIn() && Device.isOnline()) await performAccountSynchronization({ alsoInitialize: true });
  if (account === 'confirmed') void offerLevelTest();
  UpdateUtils.checkIfNeedToUpdateSoundVersion({ isContentSwitch: true }).catch((error) =>
    Logger.warn(`The sounds are not checked: ${error}`),
  );
}

function mayAsk(isFullEdition: boolean): boolean {
  const { B2B, HOSTED_APP } = Localization.LOCALIZED;
  return isUserLoggedIn() && !Device.isAndroid && !isFullEdition && !(B2B && HOSTED_APP);
}

async function settleAccount(isAsked: boolean) {
  if (!isAsked) return 'kept';
  await clock.wait(QUESTION_AFTER_MS);
  UI.idle();
  if (await keepsAccount()) return 'confirmed';
  await forgetAccount();
  return 'left';
}

/** The question comes back until it is answered. */
async function keepsAccount(): Promise<boolean> {
  const message = { key: 'restoreSettingsMessage', values: { USER_NAME: DynSTR.get_UserEmail() } } as const;
  const answer = await UI.ask({ title: STR.accountSetup, message, btnOK: STR.Yes, btnNO: STR.No }, { isAwaited: true });
  return answer === 'closed' ? keepsAccount() : answer !== 'no';
}

async function openAccountSetup(): Promise<void> {
  const stopListening = switchEvents.once('finished', () => {
    ZORV.trigger('gotoURL', 'index');
    void offerLevelTest();
  });
  await accountWait.open(`accountSetup/link/${CONST.SYNC_AFTERWARDS_OPTION}`);
  stopListening();
}
