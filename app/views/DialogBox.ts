import { render, type TemplateResult } from 'lit-html';
import { dialogTemplate } from '../../templates/shell/dialogTemplate';
import { keys } from '../platform/keys';
import { mask } from '../platform/mask';

/** Plain text, or a template of the app, which escapes what is put into it. */
export type DialogText = string | TemplateResult;

export type DialogParams = {
  title?: DialogText;
  message?: DialogText;
  /** A list to choose from, a box to tick: the caller's own template, with its own listeners. */
  content?: TemplateResult;
  btnOK?: string;
  /** A second button, left of the first. */
  btnNO?: string;
  showCloseButton?: boolean;
  /** A tap beside the dialog closes it, once it has stood for a second. */
  canDiscard?: boolean;
};

export type DialogAnswer = 'ok' | 'no' | 'discard' | 'closed';

/** A quick second tap, such as the one that opened the dialog, must not close it. */
const DISCARD_AFTER_MS = 1000;

const layer = () => document.getElementById('modalContainer')!;

let answer: ((given: DialogAnswer) => void) | undefined;
let discardTimer: ReturnType<typeof setTimeout> | undefined;
let focusedBefore: Element | null = null;

function close(given: DialogAnswer): void {
  if (layer().hidden) return;
  clearTimeout(discardTimer);
  layer().onclick = null;
  layer().hidden = true;
  mask.unblock();
  if (focusedBefore instanceof HTMLElement) focusedBefore.focus({ preventScroll: true });
  const tell = answer;
  answer = undefined;
  tell?.(given);
}

function allowDiscard(): void {
  layer().onclick = ({ target }) => target === layer() && close('discard');
}

/** The app's one dialog for notices and questions. */
export const DialogBox = {
  /**
   * Shows a dialog, in place of one that is open, and answers what the learner chose once it is closed.
   * Whoever asked for a dialog that another one replaced gets no answer.
   */
  show(params: DialogParams): Promise<DialogAnswer> {
    if (layer().hidden) focusedBefore = document.activeElement;
    clearTimeout(discardTimer);
    layer().onclick = null;
    if (params.canDiscard) discardTimer = setTimeout(allowDiscard, DISCARD_AFTER_MS);
    mask.block();
    layer().hidden = false;
    render(dialogTemplate(params, close), layer());
    layer().querySelector<HTMLElement>('.btn-ok')?.focus();
    return new Promise((resolve) => (answer = resolve));
  },

  hide: () => close('closed'),

  isOpen: () => !layer().hidden,
};

keys.bind({ Escape: () => close(layer().querySelector('.btn-no') ? 'no' : 'ok') }, DialogBox.isOpen);
