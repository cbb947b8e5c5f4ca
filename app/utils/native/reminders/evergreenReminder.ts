import { settings } from '../../../platform/settings';
import { removeHtmlTags } from '../../base/text';
import { EVERGREEN_PUSH_MESSAGES, type EvergreenMessage } from '../../constants/notifications';
import { Localization } from '../../localization/Localization';
import { STR } from '../../localization/STR';
import type { Planned } from './addNotification';
import { textOf } from './textOf';

const DELAY_MS = 25 * 60_000;

const { MESSAGE_2: VIDEOS, MESSAGE_4: PODCAST } = EVERGREEN_PUSH_MESSAGES;

/** A re-engagement message as a notification. A fixed one is there for its link: without one there is none. */
export function evergreenReminder(nowMs: number, message: EvergreenMessage, nbToReview: number): Planned | undefined {
  const { TITLE, MSG, TARGET: target } = message;
  const timing = { atMs: nowMs + DELAY_MS, badge: 0, ignoreDisturbingHours: true };
  if (!Object.values(EVERGREEN_PUSH_MESSAGES).includes(message))
    return { ...timing, title: removeHtmlTags(textOf(TITLE, { nbToReview })), text: textOf(MSG, { nbToReview }) };
  const link = linkOf(message);
  return link ? { ...timing, title: STR[TITLE], text: STR[MSG], payload: { link, target } } : undefined;
}

/** The podcast, and the channels for French and Italian speakers, teach English. */
function linkOf(message: EvergreenMessage): string | null {
  if (Localization.LOCALIZED.LANGUAGE_ORIGINAL !== 'en') return message === PODCAST ? null : message.DEEPLINK;
  const channels: Record<string, string> = { fr: settings.frenchVideoChannelLink, it: settings.italianVideoChannelLink };
  const ownChannel = message === VIDEOS ? channels[Localization.getLoadedTranslationLang() ?? ''] : undefined;
  return ownChannel ?? message.DEEPLINK;
}
