/*
 * Marks the row of the stored minutes a day, and on a tap moves the mark, changes the teacher's
 * line and stores the new answer.
 */
import { CONST } from '../../../utils/constants/Constants';
import { fillText, STR } from '../../../utils/localization/STR';
import { DynSTR } from '../../../utils/placeholders/DynSTR';
import { Variable } from '../../../utils/variables/Variable';
import { storeChoice } from '../../commons/storeChoice';
import { markChoice } from '../markChoice';
import { PageMixin } from '../PageMixin';

const { TIME_TO_SPEND_LEARNING } = CONST.VARIABLE;
const ROW = '.time-spend-choice';
const DEFAULT_MINUTES = 5;
const FEW_MINUTES = 10;

/** Minutes a day. The app has a word for each answer. */
export class ChooseTimeToSpendViewMixin extends PageMixin {
  static override readonly marker = 'chooseTimeToSpend';

  override render(): void {
    // With nothing stored, the row of 5 is marked. `Number` lets a stored "10" and 10 find the
    // same row; a value that no row has leaves the page's own mark as it is.
    const minutes = Number(Variable.getValue(TIME_TO_SPEND_LEARNING) ?? DEFAULT_MINUTES);
    const row = this.find(`${ROW}[data-value="${minutes}"]`);
    if (row) markChoice(row);
    // The role is set before the first tap, so that a screen reader announces the text that a tap
    // puts in.
    this.#message?.setAttribute('role', 'status');
    this.onTap(ROW, (tapped) => this.#choose(tapped));
  }

  get #message(): HTMLElement | null {
    return this.find('.teacher-side-message.small');
  }

  #choose(row: HTMLElement): Promise<boolean> {
    const minutes = row.dataset.value!;
    // Ten still counts as few: 10 gets the first text, 15 the second.
    const text = Number(minutes) <= FEW_MINUTES ? STR.chooseTimeLess10 : STR.chooseTimeMore10;
    markChoice(row);
    this.#message?.replaceChildren(fillText(text, { LNG: DynSTR.get_originalLngName() ?? '' }));
    return storeChoice(Variable.setValue(TIME_TO_SPEND_LEARNING, minutes));
  }
}
