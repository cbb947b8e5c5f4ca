import { Emitter } from '../platform/Emitter';

/** What happens on the phone outside the app. "incomingPhoneCall" comes after the hands-free playback has paused for it. */
export const EventsHelperUtil = new Emitter<{ incomingPhoneCall: void }>();
