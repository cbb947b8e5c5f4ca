/*
 * Opens the list of dialogs, a dialog at one of its steps, and the menu of steps. The dialog view
 * reports by events: a finished step leads through goToNextDialogStep to the menu at the following
 * step, and power management is acquired on showing and released on quitting.
 */
import '../../../style/dialog.css';
import { ZORV } from '../../utils/base/ZORV';
import { PowerManagementUtil } from '../../utils/native/PowerManagementUtil';
import { DialogListView } from '../../views/dialog/DialogListView';
import { DialogSteps } from '../../views/dialog/DialogSteps';
import { DialogView } from '../../views/dialog/DialogView';
import { AppView } from '../../views/shell/AppView';
import { goToNextDialogStep } from '../dialogPath';
import type { Handlers } from '../families';

/** On the way back, the kept screen may be that of another dialog or step. */
const open = (view: DialogView | DialogSteps) => AppView.open(view, { isConsiderOptions: true, viewOptions: view.options });

function dialog(dialogId = '', step = ''): void {
  const view = new DialogView({ dialogId, step });
  // After the last step, or one that is not in its list, goToNextDialogStep navigates nowhere.
  view.on('finish', (done) => goToNextDialogStep(done.step, done.dialogId));
  view.on('goToIndex', () => ZORV.trigger('gotoURL', 'index'));
  view.on('showing', () => void PowerManagementUtil.acquire());
  view.on('quit', () => void PowerManagementUtil.release());
  open(view);
}

function dialogSteps(dialogId = '', step = ''): void {
  // A transition type that is already set wins over the slide.
  AppView.nextTransition.type ||= 'slide';
  open(new DialogSteps({ dialogId, step }));
}

export const handlers: Handlers<'dialog'> = { dialogList: () => AppView.open(new DialogListView({})), dialog, dialogSteps };
