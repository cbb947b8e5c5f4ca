import type { TemplateResult } from 'lit-html';
import type { StringKey } from '../localization/STR';

/** A text of the string table with its own formatting. The values for its placeholders are plain text. */
export type TableText = { key: StringKey; values?: Record<string, string | number> };

/** Plain text, a text of the string table, or a template of the app. Whatever is put into one of them is escaped. */
export type DialogText = string | TableText | TemplateResult;

export type DialogParams = {
  title?: DialogText;
  message?: DialogText;
  /** A list to choose from, a box to tick: a template with its own listeners, such as those of `choiceTemplates`. */
  content?: TemplateResult;
  /** An empty box to tick, for a service, which draws no template. */
  tickBox?: { label: string; onTick: (isTicked: boolean) => void };
  btnOK?: string;
  /** A second button, left of the first. */
  btnNO?: string;
  showCloseButton?: boolean;
  /** A tap beside the dialog closes it, once it has stood for a second. */
  canDiscard?: boolean;
};

/** For a question that no tap has led to. */
export type AskOptions = {
  /** A sync or a course switch waits for the answer. Other questions wait until the switch has ended. */
  isAwaited?: boolean;
  /** Runs when its turn has come. */
  onShow?: () => void;
};

/** A sheet always has its cross, and a button only with `btnOK`. */
export type SheetParams = Pick<DialogParams, 'title' | 'message' | 'content' | 'btnOK' | 'canDiscard'>;

export type StartupParams = Pick<DialogParams, 'content' | 'canDiscard'> & {
  /** Markup from a server, as the message is. The box cleans both. */
  title?: string;
  message?: string;
  /** The box has an action beside its close button. */
  showCloseButton?: boolean;
  buttonLabel?: string;
  /** What the action opens beside the app, if it is a web address. */
  btnURL?: string;
  /** Without it and without an action, the box has only its cross. */
  closeCaption?: string;
};

export type DialogAnswer = 'ok' | 'no' | 'discard' | 'closed';
