import { ObjectiveChoiceMixin } from '../ObjectiveChoiceMixin';
import { PageMixin } from '../PageMixin';

/** What the learner learns for. Who changes to a course that is made for it goes on there with the next page. */
export class LearningObjectiveViewMixin extends PageMixin {
  static override readonly marker = 'learningObjective';

  override render(): void {
    this.onTap(ObjectiveChoiceMixin.row, async (row) => {
      if (await ObjectiveChoiceMixin.updateSettings(row)) await this.view.nextStep();
    });
  }
}
