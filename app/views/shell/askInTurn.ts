import { clock } from '../../platform/clock';
import type { AskOptions, DialogAnswer, DialogParams } from '../../utils/base/DialogParams';
import { Session } from '../../utils/learning/Session';
import { Localization } from '../../utils/localization/Localization';
import { DialogBox } from './DialogBox';

const LOOK_AGAIN_MS = 100;
/** Time to see that another dialog follows, so that a second tap does not answer it. */
const PAUSE_MS = 400;

/** Those that wait or are on show. */
const questions = new Set<string>();

/**
 * Asks, or tells, what no tap of the learner has led to. It waits until no dialog is open, and comes again if another one takes its place.
 * Answers nothing when its course has been left before its turn, and when the same question is there already.
 */
export async function askInTurn(params: DialogParams, { isAwaited = false, onShow }: AskOptions = {}): Promise<DialogAnswer | undefined> {
  const question = JSON.stringify(params);
  if (questions.has(question)) return undefined;
  questions.add(question);
  const course = Localization.getAppVersion();
  let answer: DialogAnswer | undefined;
  while (!answer) {
    await turn(isAwaited);
    if (course !== Localization.getAppVersion()) break;
    onShow?.();
    answer = await DialogBox.showForApp(params);
  }
  questions.delete(question);
  return answer;
}

async function turn(isAwaited: boolean): Promise<void> {
  const isHeldBack = () => DialogBox.isOpen() || (!isAwaited && (Session.isLeavingCourse || Session.isSwitchingBetweenApps));
  while (isHeldBack()) {
    while (isHeldBack()) await clock.wait(LOOK_AGAIN_MS);
    await clock.wait(PAUSE_MS);
  }
}
