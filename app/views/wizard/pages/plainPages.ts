import { PageMixin } from '../PageMixin';

// Pages that are known by a marker, and whose text does all there is to do.

export class MotivationView extends PageMixin {
  static override readonly marker = 'motivationWizard';
}

export class EndLevelTestMixin extends PageMixin {
  static override readonly marker = 'level-question-choice-small';
}
