import { UI } from '../../utils/base/UI';
import { ZORV } from '../../utils/base/ZORV';
import { Device } from '../../utils/device/Device';
import { STR } from '../../utils/localization/STR';
import { wizardShown } from '../../utils/variables/wizardShown';

/** The way home when the account service fails; it ends the start wizard too. The dialog's cross returns to the form. */
export async function proceedWithoutAccount(): Promise<void> {
  if ((await UI.dialog({ message: STR.unableCreateServerAccount, btnOK: 'OK', showCloseButton: true })) !== 'ok') return;
  // The store has logged a failure, which must not keep the learner here.
  await wizardShown.set().catch(() => {});
  ZORV.trigger(Device.isIOS ? 'gotoURLSkipWizard' : 'gotoURL', 'index');
}
