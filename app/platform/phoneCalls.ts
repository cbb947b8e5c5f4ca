import { phonePlugin } from './phonePlugin';

/** Tells when the phone rings. A shell's native side has nothing to offer but the event. */
export const phoneCalls = phonePlugin<object, { incomingCall: void }>('PhoneCalls');
