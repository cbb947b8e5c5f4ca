import { CONST } from '../../utils/constants/Constants';
import { STR } from '../../utils/localization/STR';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { VariableScope } from '../../utils/variables/VariableScope';
import { DialogBox } from '../shell/DialogBox';
import type { Grade } from './StudySession';

const ask = async (title: string, message: string): Promise<boolean> =>
  (await DialogBox.show({ title, message, btnNO: STR.No, btnOK: STR.Yes })) === 'ok';

const { FIRST_EVALUATION } = CONST.VARIABLE;

/** Whether a good answer needs to be explained: once in a learner's life. */
export const isFirstGoodAnswer = (answer: Grade): boolean =>
  (answer === CONST.ANSWER_OK || answer === CONST.ANSWER_PERFECT) && CachedVariable.getValueOrNull(FIRST_EVALUATION) === null;

export function confirmFirstAnswer(): Promise<boolean> {
  CachedVariable.setInPassing(FIRST_EVALUATION, false, VariableScope.USER_SCOPE);
  return ask(STR.firstEvaluationAlertTitle, STR.firstEvaluationAlertMsg);
}

/** From these screens the learner comes back, or the lesson goes on. */
const detours = [
  'learn/steps',
  'learn/evaluation/finished',
  'card/',
  'explore/1',
  'accountSetup',
  ...Object.values(CONST.HELP_PAGE_LEARNING).map((page) => `page/${page}`),
];

export const confirmLeaving = async (nextRoute: string): Promise<boolean> =>
  detours.some((route) => nextRoute.startsWith(route)) ||
  ask(STR.askConfirmationLeavingLearningTitle, STR.askConfirmationLeavingLearningMsg);
