import { CONST } from '../../utils/constants/Constants';
import { Device } from '../../utils/device/Device';
import { Variable } from '../../utils/variables/Variable';
import { storeChoice } from '../commons/storeChoice';
import { markChoice } from './markChoice';
import { offerEdition } from './offerEdition';

/** The list of objectives, for any screen that has it in its text. */
export const ObjectiveChoiceMixin = {
  row: '.learning-objective-choice',

  /** The choice is stored at once. Answers whether it has led the learner into another course. */
  async updateSettings(row: HTMLElement): Promise<boolean> {
    const objective = row.dataset.objective!;
    const isNew = markChoice(row);
    const isStored = await storeChoice(Variable.setValue(CONST.VARIABLE.LEARNING_OBJECTIVE.NAME, objective));
    return isStored && isNew && Device.isIOS && offerEdition(objective);
  },
};
