import { Device } from '../../utils/device/Device';
import { LocalParams } from '../../utils/device/LocalParams';
import { STR } from '../../utils/localization/STR';
import { ZorvwebUtils } from '../../utils/social/ZorvwebUtils';
import { FloatingDialogView } from '../shell/FloatingDialogView';

const ASSISTANT = 'DodiVizo-RI';
const COUNT = 'VIVOVUDI_AI_POPUP';
const DELAY_MS = 2000;
const EVERY = 3;

function invite(): void {
  const count = Number(LocalParams.getParam(COUNT) ?? -1) + 1;
  LocalParams.setParam(COUNT, count);
  if (count % EVERY === 0) void FloatingDialogView.show({ title: ASSISTANT, message: STR.vivovudi_ai_text, avoidBlockUI: true });
}

/** After a session the learner is invited to a chat with the assistant: the first time online, then every third time. */
export const chatInvitation = {
  /** Comes in a moment. Answers how to take it back, whether it has come or not. */
  plan(): () => void {
    const timer = ZorvwebUtils.hasSite() && Device.isOnline() ? setTimeout(invite, DELAY_MS) : undefined;
    return () => {
      clearTimeout(timer);
      FloatingDialogView.hide();
    };
  },
};
