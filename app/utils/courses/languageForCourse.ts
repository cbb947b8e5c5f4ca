import { CONST } from '../constants/Constants';
import type { Localized } from '../localization/LocalizedRecord';

const { BASE_LANGUAGE, SINGLE_TRANSLATION } = CONST.SWITCH_APPS;

export type Circumstances = {
  /** The interface language in use. */
  loaded: string;
  /** What the learner had in the new course, else in any. */
  saved: string | null;
  /** What the browser or the phone speaks. */
  system: string;
  isExam: boolean;
  /** Of the course that is left. */
  wasMonolingual: boolean;
};

/** The interface language with which a switch arrives in a course. */
export function languageForCourse(record: Localized, { loaded, saved, system, isExam, wasMonolingual }: Circumstances): string {
  const offered = record.TRANSLATION_AVAILABLE;
  const wished = saved && offered.includes(saved) ? saved : undefined;
  const canStay = offered.includes(loaded) || (isExam && loaded === BASE_LANGUAGE);
  if (canStay && (wished ?? loaded) === loaded) return loaded;
  if (isExam && !wasMonolingual) return BASE_LANGUAGE;
  if (wished) return wished;
  if (loaded === SINGLE_TRANSLATION && system !== record.LANGUAGE_ORIGINAL && offered.includes(system)) return system;
  return offered[0] ?? record.LANGUAGE_ORIGINAL;
}
