import { settings } from '../../../platform/settings';
import { EVERGREEN_PUSH_MESSAGES, type EvergreenMessage } from '../../constants/notifications';
import { Localization } from '../../localization/Localization';

const { MESSAGE_2: VIDEOS, MESSAGE_4: PODCAST } = EVERGREEN_PUSH_MESSAGES;

/** Where a general message leads. The podcast, and the channels for French and Italian speakers, teach English. */
export function evergreenLink(message: EvergreenMessage): string | null {
  if (Localization.LOCALIZED.LANGUAGE_ORIGINAL !== 'en') return message === PODCAST ? null : message.DEEPLINK;
  const channels: Record<string, string> = { fr: settings.frenchVideoChannelLink, it: settings.italianVideoChannelLink };
  const ownChannel = message === VIDEOS ? channels[Localization.getLoadedTranslationLang() ?? ''] : undefined;
  return ownChannel ?? message.DEEPLINK;
}
