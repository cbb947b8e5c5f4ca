import { Localization } from '../../localization/Localization';
import type { TableKind } from '../schema';

/** What of a course decides how its content becomes rows. */
export type ContentKind = TableKind & {
  /** Code of the learned language. */
  learned: string;
  /** Code of the translations in the content: the interface language, or "all" in a monolingual course. */
  translation: string;
};

/** The kind of the active course, as it is now. */
export const contentKind = (): ContentKind => ({
  monolingual: Localization.isMonoLingual(),
  hasPronunciation: Localization.LOCALIZED.HAS_PRONOUNCIATION,
  learned: Localization.LOCALIZED.LANGUAGE_ORIGINAL,
  translation: Localization.getContentTranslation(),
});
