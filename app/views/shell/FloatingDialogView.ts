import { floatingDialogTemplate } from '../../../templates/shell/floatingDialogTemplate';
import type { DialogAnswer, SheetParams } from '../../utils/base/DialogParams';
import { ZORV } from '../../utils/base/ZORV';
import { Layer } from './Layer';

export type FloatingParams = SheetParams & {
  /** The screen behind the card stays usable. */
  avoidBlockUI?: boolean;
};

const layer = new Layer('modalContainerfloating');

function openVivovudi(): void {
  FloatingDialogView.hide();
  ZORV.trigger('gotoURL', 'zorvchatai');
}

/** The card that floats over a screen and leads to the chat with the assistant. */
export const FloatingDialogView = {
  /** Takes the place of a card that is open, and answers how it was closed. */
  show: (params: FloatingParams): Promise<DialogAnswer> =>
    layer.show((close) => floatingDialogTemplate(params, close, openVivovudi), params),

  hide: (): void => layer.close('closed'),
};
