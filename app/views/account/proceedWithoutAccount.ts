import { UI } from '../../utils/base/UI';
import { ZORV } from '../../utils/base/ZORV';
import { Device } from '../../utils/device/Device';
import { LocalParams } from '../../utils/device/LocalParams';
import { STR } from '../../utils/localization/STR';
import { CachedVariable } from '../../utils/variables/CachedVariable';

/** The way home when the account service fails; it ends the start wizard too. The dialog's cross returns to the form. */
export async function proceedWithoutAccount(): Promise<void> {
  if ((await UI.dialog({ message: STR.unableCreateServerAccount, btnOK: 'OK', showCloseButton: true })) !== 'ok') return;
  // The store has logged a failure, which must not keep the learner here.
  await CachedVariable.set('wizard-shown', true).catch(() => {});
  LocalParams.setFirstLaunch(false);
  ZORV.trigger(Device.isIOS ? 'gotoURLSkipWizard' : 'gotoURL', 'index');
}
