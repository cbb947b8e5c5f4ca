import type { TemplateResult } from 'lit-html';
import type { LearningStep } from '../../utils/constants/steps';
import type { OwnVoice } from './recordCompare/OwnVoice';
import type { WritingExercise } from './writing/WritingExercise';

/** The step of a lesson in which cards are asked, or the review. */
export type StudyMode = LearningStep;

/** The word, what it is asked by, how it is pronounced, an example of the word and of its translation, and a remark of the app. */
export type FaceRole = 'question' | 'answer' | 'phon' | 'example' | 'more' | 'notice';

/** A text of the card as it stands on one side. */
export type FaceText = {
  role: FaceRole;
  /** As the card has it, with its formatting. */
  text: string;
  /** The same in Latin letters. */
  transcript?: string;
  isLearned: boolean;
};

export type FaceSide = {
  texts: FaceText[];
  isLong: boolean;
  /** There is a button for the card's sound. */
  canListen: boolean;
  /** The card's picture, if the step shows one, may stand here: it gives nothing away. */
  canShowImage: boolean;
};

/** Drawn again with every `refresh()` of the screen: a function of what it knows. */
type FacePart = () => TemplateResult | undefined;

/**
 * What a card shows in a step, in front and behind. It is made anew each time the card comes, while the card before it is
 * still on show, and lives until the card has gone.
 */
export type Face = {
  mode: StudyMode;
  /** The card's sound belongs to the question. */
  isHeardFirst: boolean;
  /** The example is a sentence that a voice can read, and no list of sounds or syllables. */
  canSpeakExample: boolean;
  /** Id of a page that explains the card, for a link on the back. */
  linkedPage?: string;
  front: FaceSide;
  back: FaceSide;

  // What steps add
  /** The answer, to be built from letters or words. */
  writing?: WritingExercise;
  /** What the learner says, to be compared with the card's sound. */
  voice?: OwnVoice;
  /** Below the question: a keyboard, the recording buttons. */
  extraFrontContent?: FacePart;
  /** Small tools at the foot of the front: hint, keyboard, record yourself. */
  extraFrontOptions?: FacePart;
  /** Below the answer: what was written, the recording buttons. */
  extraBackContent?: FacePart;
  /** Below the texts, on the sides that can show it. */
  image?: FacePart;
};
