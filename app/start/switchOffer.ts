import { Logger } from '../utils/base/Logger';
import { Session } from '../utils/learning/Session';
import { Localization } from '../utils/localization/Localization';
import { STR } from '../utils/localization/STR';
import { DynSTR } from '../utils/placeholders/DynSTR';
import { DBSync } from '../utils/sync/DBSync';
import { DialogBox } from '../views/shell/DialogBox';

let isAccepted = false;

/** The question whether to go to the course that a link or a notification is meant for. */
export const switchOffer = {
  /** From the learner's yes on, also while the switch still waits for a sync. */
  isUnderWay: (): boolean => isAccepted || Session.isSwitchingBetweenApps,

  /** It takes the place of no dialog, its own included. */
  canAsk: (): boolean => !DialogBox.isOpen(),

  /** Resolves when the learner has declined, or the switch has ended in whichever course. */
  async ask(course: string): Promise<void> {
    const TARGET_APP = DynSTR.getAppFullNameLabel(course, Localization.LOCALIZED.LANGUAGE_ORIGINAL) ?? course;
    const message = { key: 'needToSwitchAppsFirst', values: { TARGET_APP } } as const;
    if ((await DialogBox.show({ message, btnOK: STR.Yes, btnNO: STR.Cancel })) !== 'ok') return;
    isAccepted = true;
    await switchWhenFree(course).catch((error) => Logger.error(`The switch to ${course} failed: ${error}`));
    isAccepted = false;
  },
};

async function switchWhenFree(course: string): Promise<void> {
  const { SwitchAppUtils } = await import('../utils/courses/SwitchAppUtils');
  // A switch refuses to begin during a sync, and one sync may start the next.
  while (DBSync.syncing) await DBSync.whenFree();
  await SwitchAppUtils.tryAppSwitch(course);
}
