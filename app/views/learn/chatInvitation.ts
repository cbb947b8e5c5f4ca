import { Device } from '../../utils/device/Device';
import { LocalParams } from '../../utils/device/LocalParams';

const COUNT = 'VIVOVUDI_AI_POPUP';
const DELAY_MS = 2000;
const EVERY = 3;

/** After a session the learner is invited to a chat with the assistant: the first time online, then every third time. */
export const chatInvitation = {
  /** Shows the invitation and answers how to hide it. Nobody is invited while the assistant is missing. */
  show: undefined as (() => () => void) | undefined,

  /** Comes in a moment. Answers how to take it back, whether it has come or not. */
  plan(): () => void {
    const { show } = chatInvitation;
    if (!show || !Device.isOnline()) return () => {};
    let hide: (() => void) | undefined;
    const timer = setTimeout(() => {
      const count = Number(LocalParams.getParam(COUNT) ?? -1) + 1;
      LocalParams.setParam(COUNT, count);
      if (count % EVERY === 0) hide = show();
    }, DELAY_MS);
    return () => {
      clearTimeout(timer);
      hide?.();
    };
  },
};
