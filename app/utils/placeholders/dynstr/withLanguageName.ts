import { fillPlaces } from '../../base/fillPlaces';
import { getOriginalLanguageName, getTranslationLanguageName } from './languages';

/** A text of the interface, with the names of the learned language and of the one it is explained in where it leaves room for them. */
export const withLanguageName = (text: string) =>
  fillPlaces(text, { originalLngName: getOriginalLanguageName(), translationLngName: getTranslationLanguageName() });
