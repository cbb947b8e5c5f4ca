import { moreInfoTemplate } from '../../../templates/progress/moreInfoTemplate';
import { progressTemplate } from '../../../templates/progress/progressTemplate';
import { Category } from '../../models/Category';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { DBDAOStats } from '../../utils/database/DBDAOStats';
import { Statistics } from '../../utils/learning/Statistics';
import { STR } from '../../utils/localization/STR';
import { Leaderboards } from '../../utils/social/Leaderboards';
import { shareKavatriloByEmail } from '../../utils/social/shareKavatriloByEmail';
import { Tutorial } from '../../utils/social/Tutorial';
import { BottomDialogView } from '../shell/BottomDialogView';
import { DialogBox } from '../shell/DialogBox';
import { View } from '../shell/View';
import { type ProgressTexts, progressTexts } from './progressTexts';
import { ScoreboardTaps } from './ScoreboardTaps';

/** Where the learner stands, and the ways to the statistics. */
export class ProgressView extends View {
  static override readonly panel = 'progress';

  /** Both are undefined while they load. The streak is in days. */
  counters?: { known: number; mature: number; streak: number };
  texts?: ProgressTexts;
  hasBonuses = false;
  readonly #scoreboardTaps = new ScoreboardTaps();
  readonly #hasArrived = new Promise<void>((resolve) => this.once('shown', resolve));

  async prepare(): Promise<void> {
    this.renderHeader({ title: STR.menuProgress });
    this.hasBonuses = (await Category.load(CONST.CATEGORY_BONUSES)) !== null;
    this.render();
    this.counters = {
      known: await DBDAOStats.get_nbCardKnown(),
      mature: await DBDAOStats.get_nbCardMature(),
      streak: await Statistics.getCurrentLearningStreak(),
    };
    this.render();
    // The texts take many queries, which would hold up the move to the screen.
    await this.#hasArrived;
    this.texts = await progressTexts();
    this.render();
  }

  render(): void {
    this.draw(progressTemplate(this));
  }

  readonly showMoreInfo = (): void => void BottomDialogView.show({ title: STR.moreInfo, content: moreInfoTemplate(this) });

  readonly showStatistics = (): void => {
    BottomDialogView.hide();
    ZORV.trigger('gotoURL', 'statistic');
  };

  readonly shareByEmail = (): void => {
    BottomDialogView.hide();
    void shareKavatriloByEmail();
  };

  readonly showGameCenter = (): void => {
    void Leaderboards.setupGameCenter(true);
    if (this.#scoreboardTaps.needsHelp(DialogBox.isOpen())) Tutorial.displayTooltip('leaderboard_troubleshooting');
  };
}
