import { dialogTemplate } from '../../../templates/shell/dialogTemplate';
import type { DialogAnswer, DialogParams } from '../../utils/base/DialogParams';
import { Layer } from './Layer';

const layer = new Layer('modalContainer');

/** A screen asks, and waits for the answer. */
let isQuestion = false;

/** The answer that changes least. */
function wayOut({ showCloseButton, btnNO }: DialogParams): DialogAnswer {
  if (showCloseButton) return 'closed';
  return btnNO ? 'no' : 'ok';
}

/** The app's one dialog for notices and questions. It lies in front of all other layers. */
export const DialogBox = {
  /**
   * Shows a dialog, in place of one that is open, and answers what the learner chose once it is closed.
   * Whoever asked for a dialog that another one replaced gets no answer.
   */
  show(params: DialogParams): Promise<DialogAnswer> {
    isQuestion = !!params.btnNO;
    return layer.show((close) => dialogTemplate(params, close), { canDiscard: params.canDiscard, wayOut: wayOut(params) });
  },

  /** The same for a question of the app itself, which outlives each screen. Answers nothing when another dialog takes its place. */
  async showForApp(params: DialogParams): Promise<DialogAnswer | undefined> {
    const answer = DialogBox.show(params);
    isQuestion = false;
    return (await Promise.race([answer, layer.whenReplaced()])) || undefined;
  },

  hide: (): void => layer.close('closed'),

  isOpen: layer.isOpen,

  /** The learner has left the screen that asked. A notice stays, since it may be about that very move. */
  withdrawQuestion(): void {
    if (isQuestion) DialogBox.hide();
  },
};
