/*
 * Defines the steps of a lesson and of an audio dialog, and works out which step follows another.
 * `STEPS` is the single source: the exported modes, the tables by field and the step types are all
 * derived from it or from `LESSON_STEPS`. To move on, a step is turned into its position, one is
 * added, and the result is turned back into a step, skipping hidden ones.
 */
import type { StringKey } from '../localization/STR';

interface LessonStep {
  mode: string;
  /**
   * Counted from 1, unique and without gaps: the next step is found by adding one, so a missing
   * number would end the lesson there.
   */
  position: number;
  title: StringKey;
  description: StringKey;
  helpPage: number;
}
/** The steps of a lesson, by the names under which all tables of steps hold them. */
const LESSON_STEPS = {
  MODE_RECORD_COMPARE: {
    mode: 'recordCompare',
    position: 1,
    title: 'LearningStepRecord',
    description: 'LearningMsgStepRecord',
    helpPage: 815249,
  },
  MODE_LEARNTO: { mode: 'learnTO', position: 2, title: 'LearningStep2', description: 'LearningMsgStep2', helpPage: 815254 },
  MODE_WRITE: { mode: 'writing', position: 3, title: 'LearningStepWriting', description: 'LearningMsgStepWriting', helpPage: 815256 },
  MODE_EVALUATION: { mode: 'evaluation', position: 4, title: 'LearningStep3', description: 'LearningMsgStep3', helpPage: 140500 },
} as const satisfies Record<string, LessonStep>;
/**
 * Review has a position and a help page but no title or description, and it stays out of
 * `LESSON_STEPS`, so moving on from evaluation does not lead to it.
 */
const STEPS = { ...LESSON_STEPS, MODE_REVIEW: { mode: 'review', position: 5, helpPage: 140500 } } as const;

export type LearningStepKey = keyof typeof STEPS;
export type LearningStep = (typeof STEPS)[LearningStepKey]['mode'];

/**
 * Takes one field of each step and keeps the keys: "position" of the lesson steps gives
 * `MODE_RECORD_COMPARE` 1 up to `MODE_EVALUATION` 4. The cast restores the exact key and value
 * types, which `Object.fromEntries` loses.
 */
const column = <F extends string, S extends Record<string, Record<F, unknown>>>(steps: S, field: F) =>
  Object.fromEntries(Object.entries(steps).map(([key, step]) => [key, step[field]])) as { readonly [K in keyof S]: S[K][F] };

export const MODE_RECORD_COMPARE = STEPS.MODE_RECORD_COMPARE.mode;
export const MODE_LEARNTO = STEPS.MODE_LEARNTO.mode;
export const MODE_WRITE = STEPS.MODE_WRITE.mode;
export const MODE_EVALUATION = STEPS.MODE_EVALUATION.mode;
export const MODE_REVIEW = STEPS.MODE_REVIEW.mode;

export const LEARNING_STEPS = column(STEPS, 'position');
export const LEARNING_STEPS_ORDER = column(LESSON_STEPS, 'position');
export const LEARNING_STEPS_STR_KEYS = column(LESSON_STEPS, 'title');
export const LEARNING_STEPS_DESC_STR_KEYS = column(LESSON_STEPS, 'description');
export const HELP_PAGE_LEARNING = column(STEPS, 'helpPage');

export const MODE_DIALOG_ONLY_AUDIO = 'audio';
export const MODE_DIALOG_AUDIO_OST = 'audioOST';
export const MODE_DIALOG_AUDIO_TRAD = 'audioTST';
export const MODE_DIALOG_CHOOSE_TOLEARN = 'chooseCard';
export const MODE_DIALOG_END = 'finished';
/**
 * The order matters: `getStepIndex` takes the place in this list plus one as the step's number.
 */
const DIALOG_STEPS: string[] = [
  MODE_DIALOG_ONLY_AUDIO,
  MODE_DIALOG_AUDIO_OST,
  MODE_DIALOG_AUDIO_TRAD,
  MODE_DIALOG_CHOOSE_TOLEARN,
  MODE_DIALOG_END,
];

/** 1 to 5 for learning steps and for dialog steps, 0 for anything else. */
export const getStepIndex = (step: string): number =>
  Object.values(STEPS).find(({ mode }) => mode === step)?.position ?? DIALOG_STEPS.indexOf(step) + 1;

export const getLearningStepAtPosition = (position: number): LearningStep =>
  Object.values(LESSON_STEPS).find((step) => step.position === position)?.mode ?? MODE_RECORD_COMPARE;

/** The name under which the tables above hold a step. */
export const getLearningStepByUrl = (step: string) => (Object.keys(STEPS) as LearningStepKey[]).find((key) => STEPS[key].mode === step);

/**
 * The first step doubles as the sign that nothing follows, since `getLearningStepAtPosition` falls
 * back to it. From "evaluation", position 5 is no lesson step, so the result is "none"; an unknown
 * step has index 0, leads to position 1 and also gives "none".
 */
export const getNextLearningStep = (step: string): LearningStep | 'none' => {
  const next = getLearningStepAtPosition(getStepIndex(step) + 1);
  return next === MODE_RECORD_COMPARE ? 'none' : next;
};

/**
 * Position 0 is never hidden, which is what stops the loop below at "none". Entries may be texts,
 * as they come from a route, so they are compared as numbers.
 */
export const isHiddenStep = (position?: number, hidden?: readonly (string | number)[]): boolean =>
  !!position && !!hidden?.some((one) => Number(one) === position);

/** `hiddenSteps` is "none", one position, or positions joined by ":", as the learning routes carry them. */
export const getNextLearningStepWithRestrictions = (step: string, hiddenSteps?: string | null): LearningStep | 'none' => {
  // "none" becomes a single entry that converts to NaN and so matches no position.
  const hidden = hiddenSteps?.split(':');
  let next = getNextLearningStep(step);
  // From "recordCompare" with "2:3", "learnTO" and "writing" are skipped and "evaluation" is
  // returned; with "2:3:4" the result is "none".
  while (isHiddenStep(getStepIndex(next), hidden)) next = getNextLearningStep(next);
  return next;
};
