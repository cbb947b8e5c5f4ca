import { nothing, render } from 'lit-html';
import { dialogTemplate } from '../../../templates/shell/dialogTemplate';
import { keys } from '../../platform/keys';
import { mask } from '../../platform/mask';
import type { DialogAnswer, DialogParams } from '../../utils/base/DialogParams';

/** A quick second tap, such as the one that opened the dialog, must not close it. */
const DISCARD_AFTER_MS = 1000;

const layer = () => document.getElementById('modalContainer')!;

let shown: { params: DialogParams; answer: (given: DialogAnswer) => void } | undefined;
let discardTimer: ReturnType<typeof setTimeout> | undefined;
let focusedBefore: Element | null = null;

function draw(params: DialogParams): void {
  // Emptied first: what was ticked or chosen in the last dialog must not show in this one.
  render(nothing, layer());
  render(dialogTemplate(params, close), layer());
}

function armBackground(canDiscard = false): void {
  clearTimeout(discardTimer);
  layer().onclick = null;
  if (!canDiscard) return;
  discardTimer = setTimeout(() => {
    layer().onclick = ({ target }) => {
      if (target === layer()) close('discard');
    };
  }, DISCARD_AFTER_MS);
}

function close(given: DialogAnswer): void {
  if (!DialogBox.isOpen()) return;
  armBackground(false);
  layer().hidden = true;
  mask.unblock();
  if (focusedBefore instanceof HTMLElement) focusedBefore.focus({ preventScroll: true });
  shown?.answer(given);
  shown = undefined;
}

/** The app's one dialog for notices and questions. */
export const DialogBox = {
  /**
   * Shows a dialog, in place of one that is open, and answers what the learner chose once it is closed.
   * Whoever asked for a dialog that another one replaced gets no answer.
   */
  show(params: DialogParams): Promise<DialogAnswer> {
    if (!DialogBox.isOpen()) focusedBefore = document.activeElement;
    armBackground(params.canDiscard);
    mask.block();
    layer().hidden = false;
    draw(params);
    layer().querySelector<HTMLElement>('select, input:checked, .btn-ok')?.focus({ preventScroll: true });
    return new Promise((answer) => (shown = { params, answer }));
  },

  hide: (): void => close('closed'),

  isOpen: (): boolean => !layer().hidden,

  /** For Escape and the phone's back button: the way out that changes least. */
  dismiss(): void {
    if (shown?.params.showCloseButton) close('closed');
    else close(shown?.params.btnNO ? 'no' : 'ok');
  },

  /** The learner has left the screen that asked. A notice stays, since it may be about that very move. */
  withdrawQuestion(): void {
    if (shown?.params.btnNO) close('closed');
  },
};

keys.bind({ Escape: DialogBox.dismiss, 'field:Escape': DialogBox.dismiss }, DialogBox.isOpen);
