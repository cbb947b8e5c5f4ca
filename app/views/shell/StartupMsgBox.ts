import { startupBoxTemplate } from '../../../templates/shell/startupBoxTemplate';
import type { DialogAnswer, StartupParams } from '../../utils/base/DialogParams';
import { Layer } from './Layer';

const layer = new Layer('modalContainerStartup');

/** The box for a message from the app's makers. */
export const StartupMsgBox = {
  /** Takes the place of a box that is open. Answers "ok" for its close button, and "closed" for its cross and its action. */
  show: (params: StartupParams): Promise<DialogAnswer> =>
    layer.show((close) => startupBoxTemplate(params, close), { canDiscard: params.canDiscard }),

  hide: (): void => layer.close('closed'),
};
