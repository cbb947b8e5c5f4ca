import { pushIdentifierTemplate } from '../../../templates/settings/pushIdentifierTemplate';
import { Device } from '../../utils/device/Device';
import { STR } from '../../utils/localization/STR';
import { Notifications } from '../../utils/native/Notifications';
import { DialogBox } from '../shell/DialogBox';

const TAPS = 10;

/** For the support: ten taps on the notifications' heading show what push messages address this phone by. */
export class PushIdentifier {
  #taps = 0;

  readonly onTap = (tap: Event): void => {
    if (!Notifications.isActivated() || !Notifications.hasBatchIntegrationPlugin()) return;
    // The heading is part of the switch's label.
    tap.preventDefault();
    if (++this.#taps % TAPS === 0) void show();
  };
}

async function show(): Promise<void> {
  const id = await Notifications.getBatchInstallationId();
  await DialogBox.show({ title: Device.isIOS ? STR.batchPushToken : STR.batchInstallationId, message: pushIdentifierTemplate(id) });
}
