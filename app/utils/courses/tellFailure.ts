import { UI } from '../base/UI';
import { Device } from '../device/Device';
import { STR } from '../localization/STR';
import { SwitchError } from './SwitchError';

/** The one dialog of a course switch that failed. */
export function tellFailure(error: unknown): void {
  if (SwitchError.has(error, 'offline')) return void UI.dialog({ message: STR.needConnectionForThisPage });
  const isCutOff = SwitchError.has(error, 'download') && !Device.isOnline();
  void UI.dialog({ title: STR.appSwitchErrorTitle, message: isCutOff ? STR.needConnectionForAppSwitch : STR.unavailableErrorMsg });
}
