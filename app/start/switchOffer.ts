import { Logger } from '../utils/base/Logger';
import { Session } from '../utils/learning/Session';
import { Localization } from '../utils/localization/Localization';
import { STR } from '../utils/localization/STR';
import { DynSTR } from '../utils/placeholders/DynSTR';
import { DBSync } from '../utils/sync/DBSync';
import { AppView } from '../views/shell/AppView';
import { askInTurn } from '../views/shell/askInTurn';

let isUnderWay = false;

/** The question whether to go to the course that a link or a notification is meant for. */
export const switchOffer = {
  /** From the moment when the question waits for its turn until a switch has ended, and nobody's account is in question any more. */
  isUnderWay: (): boolean => isUnderWay || Session.isSwitchingBetweenApps || DBSync.isOnHold,

  /** Resolves when the learner has declined, or the switch has ended in whichever course. `onShow` runs when the question comes. */
  async ask(course: string, onShow?: () => void): Promise<void> {
    isUnderWay = true;
    const TARGET_APP = DynSTR.getAppFullNameLabel(course, Localization.LOCALIZED.LANGUAGE_ORIGINAL) ?? course;
    const message = { key: 'needToSwitchAppsFirst', values: { TARGET_APP } } as const;
    const answer = await askInTurn({ message, btnOK: STR.Yes, btnNO: STR.Cancel }, { onShow });
    if (answer === 'ok' && (await AppView.mayLoseText())) {
      Session.isLeavingCourse = true;
      await switchWhenFree(course).catch((error) => Logger.error(`The switch to ${course} failed: ${error}`));
      Session.isLeavingCourse = false;
    }
    isUnderWay = false;
  },
};

async function switchWhenFree(course: string): Promise<void> {
  const { SwitchAppUtils } = await import('../utils/courses/SwitchAppUtils');
  // A switch refuses to begin during a sync, and one sync may start the next.
  while (DBSync.syncing) await DBSync.whenFree();
  await SwitchAppUtils.tryAppSwitch(course);
}
