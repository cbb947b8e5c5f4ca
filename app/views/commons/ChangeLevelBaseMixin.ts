import { Categories } from '../../models/Categories';
import type { CategoryAttributes } from '../../models/Category';
import { Level } from '../../models/Level';
import { Emitter } from '../../platform/Emitter';
import { CONST } from '../../utils/constants/Constants';
import { storeChoice } from './storeChoice';

type LevelEvents = {
  /** The learner has chosen a level, be it the current one, and it is stored. */
  levelChanged: void;
};

/** The levels to choose from, for any screen: it awaits `prepareChangeLevelView`, and draws `levelListTemplate`. */
export class ChangeLevelBaseMixin extends Emitter<LevelEvents> {
  levels: CategoryAttributes[] = [];

  /** Which cards a level has depends on the learner's objective: call it again when that may have changed. */
  async prepareChangeLevelView(): Promise<void> {
    const cardThreshold = CONST.HIDE_LEVEL_THRESHOLD;
    const categories = new Categories();
    await categories.fetch('fetchLevels', { cardThreshold });
    this.levels = categories.models.map(({ attributes }) => attributes).filter(({ nbTotal = 0 }) => nbTotal >= cardThreshold);
  }

  isCurrent = ({ level }: CategoryAttributes): boolean => Number(level) === Level.getCurrentLevel();

  async changeLevel({ level }: CategoryAttributes): Promise<void> {
    if (await storeChoice(Level.setCurrentLevel(Number(level)))) this.trigger('levelChanged');
  }
}
