import { clock } from '../../platform/clock';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { Device } from '../../utils/device/Device';
import { STR } from '../../utils/localization/STR';
import { DBSync } from '../../utils/sync/DBSync';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { DialogBox } from '../shell/DialogBox';

/** The wizard's last move has ended by then. */
const AFTER_WIZARD_MS = 1500;

/** Gives up on the page at that route if it does not come in time. Answers the function that ends the wait. */
export function giveUpLater(route: string, onGiveUp: () => void): () => void {
  let finishedSync = false;
  const stopListening = DBSync.once('endSync', () => (finishedSync = true));
  const timer = setTimeout(() => {
    stopListening();
    onGiveUp();
    if (Device.isWebPlatform) void (finishedSync ? reopen(route) : showReloadDialog());
  }, CONST.MAX_PAGE_LOAD_TIME_SPINNER);
  return () => {
    stopListening();
    clearTimeout(timer);
  };
}

/** In the companion site's frame the first sync may have held the page up. A newcomer sets the course up first. */
async function reopen(route: string): Promise<void> {
  // A navigation to the route on show does nothing.
  if (CachedVariable.get('wizard-shown') === true) ZORV.trigger('gotoURL', 'index');
  else {
    const answer = await DialogBox.show({ title: STR.msgProblemLoadingPage, message: STR.msgFirstUsageWizardWarning, btnOK: STR.Close });
    if (answer !== 'ok') return;
    await new Promise((resolve) => ZORV.once('exitWizard', resolve));
    await clock.wait(AFTER_WIZARD_MS);
  }
  ZORV.trigger('gotoURL', route);
}

async function showReloadDialog(): Promise<void> {
  const answer = await DialogBox.show({ title: STR.msgProblemLoadingPage, message: STR.msgRetryAgain, btnOK: STR.Yes, btnNO: STR.No });
  if (answer === 'ok') location.reload();
}
