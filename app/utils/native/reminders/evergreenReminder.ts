import { removeHtmlTags } from '../../base/text';
import { EVERGREEN_PUSH_MESSAGES, type EvergreenMessage } from '../../constants/notifications';
import { STR } from '../../localization/STR';
import type { Planned } from './addNotification';
import { evergreenLink } from './evergreenLink';
import { textOf } from './textOf';

const DELAY_MS = 25 * 60_000;

/** A re-engagement message as a notification. A fixed one is there for its link: without one there is none. */
export function evergreenReminder(nowMs: number, message: EvergreenMessage, nbToReview: number): Planned | undefined {
  const { TITLE, MSG, TARGET: target } = message;
  const timing = { atMs: nowMs + DELAY_MS, badge: 0, ignoreDisturbingHours: true };
  if (!Object.values(EVERGREEN_PUSH_MESSAGES).includes(message))
    return { ...timing, title: removeHtmlTags(textOf(TITLE, { nbToReview })), text: textOf(MSG, { nbToReview }) };
  const link = evergreenLink(message);
  return link ? { ...timing, title: STR[TITLE], text: STR[MSG], payload: { link, target } } : undefined;
}
