import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { LocalParams } from '../../utils/device/LocalParams';
import { STR } from '../../utils/localization/STR';
import { askInTurn } from './askInTurn';

/** Tells a learner without an account that the progress is on this device alone. The device remembers that it was said. */
export async function showSyncReminder(): Promise<void> {
  const reminder = {
    title: STR.syncReminderTitle,
    message: STR.syncReminderBody,
    btnOK: STR.syncReminderButton,
    showCloseButton: true,
  };
  const onShow = () => LocalParams.setParam(CONST.TRIGGER_EVENTS.SYNC_REMINDER, true);
  const answer = await askInTurn(reminder, { onShow });
  if (answer === 'ok') ZORV.trigger('gotoURL', 'accountSetup/link');
}
