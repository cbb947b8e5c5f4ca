import { clock } from '../../platform/clock';
import type { DialogAnswer, DialogParams } from './DialogParams';
import { UI } from './UI';

const LOOK_AGAIN_MS = 1000;

/** For a question that holds something up. One that another dialog has replaced counts as closed, once that one has gone. */
export const askOrLose = (question: DialogParams): Promise<DialogAnswer> => Promise.race([UI.dialog(question), noDialogLeft()]);

async function noDialogLeft(): Promise<'closed'> {
  do await clock.wait(LOOK_AGAIN_MS);
  while (UI.isDialogOpen());
  return 'closed';
}
