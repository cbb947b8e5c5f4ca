import { Emitter } from '../../platform/Emitter';

type PhoneEvents = { incomingPhoneCall: void };

class EventsHelper extends Emitter<PhoneEvents> {
  readonly triggerEvent = this.trigger;
}

/** What happens on the phone outside the app. "incomingPhoneCall" comes after the hands-free playback has paused for it. */
export const EventsHelperUtil = new EventsHelper();
