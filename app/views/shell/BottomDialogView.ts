import { bottomDialogTemplate } from '../../../templates/shell/bottomDialogTemplate';
import type { DialogAnswer, SheetParams } from '../../utils/base/DialogParams';
import { Layer } from './Layer';

const layer = new Layer('modalContainerbottom');

/** The sheet that slides up from the foot of the screen. */
export const BottomDialogView = {
  /** Takes the place of a sheet that is open, and answers how it was closed: "closed" by its cross, Escape, the back button or `hide`. */
  show: (params: SheetParams): Promise<DialogAnswer> =>
    layer.show((close) => bottomDialogTemplate(params, close), { canDiscard: params.canDiscard }),

  hide: (): void => layer.close('closed'),
};
