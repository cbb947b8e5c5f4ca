import type { LearnView } from './LearnView';

/**
 * What the learn screen shows: the menu of steps, or the end of a session. A face draws, listens and binds keys through the view,
 * which lets go of all that when it is closed.
 */
export interface LearnFace {
  /** Loads and draws. Runs once in the life of the screen: what ends a session belongs here. */
  prepare(): void | Promise<void>;
  /** The learner comes back to the screen. Draws what is there, header included, and repeats nothing else. */
  refresh(): void;
  /** Asked before a navigation leaves the screen, when the route showed it with `confirmBeforeQuit`. */
  beforeQuit?(nextRoute: string): Promise<boolean>;
  /** Another screen takes over; the learner may come back. Whatever would still appear by itself stops here. */
  leave?(): void;
  /** The screen is dropped for good. `leave` has run before, if it was on show. */
  close?(): void;
}

export type LearnFaceClass = new (view: LearnView) => LearnFace;
