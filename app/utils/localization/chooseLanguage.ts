import { CONST } from '../constants/Constants';
import type { Localized } from './LocalizedRecord';

const { BASE_LANGUAGE, SINGLE_TRANSLATION } = CONST.SWITCH_APPS;

export type Wishes = {
  /** What the learner chose earlier on this device. */
  saved: string | null;
  /** What the page's address asks for. */
  address: string;
  /** What the browser or the phone speaks. */
  system: string;
};
export type Place = { isWebPlatform?: boolean; isIOS?: boolean };

/** The table to load at start, and the language to keep for the next start when that is a choice. */
export type Choice = { load: string; save?: string };

const keep = (code: string): Choice => ({ load: code, save: code });

/** Which interface language the app starts in. */
export function chooseLanguage(record: Localized, wishes: Wishes, place: Place): Choice {
  const offered = record.TRANSLATION_AVAILABLE;
  const [first, second] = offered;
  if (!first) return { load: record.LANGUAGE_ORIGINAL };
  if (!second) return { load: first };

  const wished = wishedLanguage(wishes, place);
  if (!wished) return wishes.saved && offered.includes(wishes.saved) ? { load: wishes.saved } : keep(first);
  if (offered.includes(wished)) return keep(wished);
  const isEnglishContainer = record.CONTAINER_APP && record.LANGUAGE_ORIGINAL === BASE_LANGUAGE;
  if (place.isIOS && isEnglishContainer) return { load: SINGLE_TRANSLATION, save: BASE_LANGUAGE };
  return keep(offered.includes('en') ? 'en' : first);
}

/** The companion site passes the language in the address; elsewhere the system's counts until the learner has chosen. */
function wishedLanguage({ saved, address, system }: Wishes, { isWebPlatform }: Place): string {
  if (isWebPlatform || address) return saved || (address === 'pt-br' ? 'pt' : address);
  return saved ? '' : system;
}
