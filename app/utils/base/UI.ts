import { Emitter } from '../../platform/Emitter';
import type { CalloutParams } from './CalloutParams';
import type { AskOptions, DialogAnswer, DialogParams, SheetParams, StartupParams } from './DialogParams';
import type { Notice } from './NoticeParams';
import type { Tips } from './TipParams';

/** What the shell does for a service. */
export type Screens = {
  /** Tells or asks in a dialog, and answers what the learner chose. */
  dialog(params: DialogParams): Promise<DialogAnswer>;
  /**
   * The same for what no tap has led to: it waits until no dialog is open. Answers nothing when its course has been left before its turn,
   * and when the same question is there already.
   */
  ask(params: DialogParams, options?: AskOptions): Promise<DialogAnswer | undefined>;
  /** Tells in the sheet at the foot of the screen, and answers how it was closed. */
  sheet(params: SheetParams): Promise<DialogAnswer>;
  /** Shows a message from the app's makers, and answers how it was closed. */
  startupBox(params: StartupParams): Promise<DialogAnswer>;
  notice: Notice;
  /** Holds the app back behind a text until `idle`, or until `limitMs` has passed. */
  busy(text: string, limitMs?: number): void;
  idle(): void;
  callout(params: CalloutParams): void;
  hideCallout(): void;
  tips: Tips;
  /** The next navigation leaves the screen on show without its question. With `keepText` an unsaved text is still asked about. */
  leaveWithoutAsking(options?: { keepText: boolean }): void;
};

type UIEvents = {
  /** A route has run: its address, without the "#". */
  route: string;
  /** The same moment, by the name of the handler and its arguments. */
  routeHandled: { name: string; args: unknown[] };
};

/** The services' only way to the learner, since they know no view and no router. The shell fills it at the start. */
export const UI = new Emitter<UIEvents>() as Emitter<UIEvents> & Screens;
