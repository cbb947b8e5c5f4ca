import { MicrophoneError } from '../../../platform/recorder';
import type { DialogParams } from '../../../utils/base/DialogParams';
import { Device } from '../../../utils/device/Device';
import { STR } from '../../../utils/localization/STR';
import { DialogBox } from '../../shell/DialogBox';

/** Says what keeps the learner from recording. The next tap tries again. */
export function tellMicrophoneFailure(error: unknown): void {
  void DialogBox.show(explain(error instanceof MicrophoneError ? error.code : 'refused'));
}

function explain(code: MicrophoneError['code']): DialogParams {
  // An iPhone asks only once, so nobody is told there to accept the next time.
  const asksAgain = code === 'refused' && Device.isNativeShell && Device.isAndroid;
  if (asksAgain) return { title: STR.recordingPermissionsTitle, message: STR.recordingPermissionsMSG };
  return { title: STR.audioRecording, message: code === 'refused' ? STR.recordingRefused : STR.recordingUnsupported, btnNO: STR.Cancel };
}
