import { questionBodyActions } from '../../../templates/wizard/questionBodyActions';
import { Content } from '../../models/Content';
import type { NextAction } from '../../utils/learning/Session';
import { STR } from '../../utils/localization/STR';
import { DynSTR } from '../../utils/placeholders/DynSTR';
import { View } from '../shell/View';
import { ObjectiveChoiceMixin } from './ObjectiveChoiceMixin';

/** Changing what the learner learns for. The screen that opens it brings the buttons. */
export class LearningObjectiveView extends View<{ actions: NextAction[] }> {
  static override readonly panel = 'learning-objective';
  override readonly showAfterRender = true;

  async prepare(): Promise<void> {
    this.renderHeader({ title: STR.objectiveTitle });
    const list = await Content.fetch({ type: 'snippet', name: 'learningObjective' });
    const { actions } = this.options;
    this.draw(questionBodyActions({ question: DynSTR.get_objectiveQuestion(), bodyHtml: list!.attributes.content, actions, onTap }));
  }
}

function onTap(tap: Event): void {
  const row = (tap.target as Element).closest<HTMLElement>(ObjectiveChoiceMixin.row);
  if (row) void ObjectiveChoiceMixin.updateSettings(row);
}
