/*
 * Builds the list from which the learner chooses an objective, with the stored one marked.
 * Objectives bound to an edition of the app are left out elsewhere, and captions get the language
 * names before the template sees them.
 */
import { learningObjectiveTemplate } from '../../../templates/wizard/learningObjectiveTemplate';
import { CONST } from '../constants/Constants';
import { getVariableValueWithDefault } from '../database/dao/settings';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';
import { withLanguageName } from './dynstr/withLanguageName';

/**
 * Counts up with each list built, so that two lists in one page get different ids, "el1" and
 * "el2".
 */
let lists = 0;

/** The list to choose a learning objective from. The page that shows it listens to the taps. */
export function get_learningObjective() {
  // An entry with `onlyFor` needs both that edition and an iPhone; one without it is offered
  // everywhere.
  const offered = CONST.VARIABLE.LEARNING_OBJECTIVE.VALUES.filter(
    ({ onlyFor }) => !onlyFor || (onlyFor === Localization.getGeneralAppVersion() && Device.getPlatform() === 'ios'),
  );
  return learningObjectiveTemplate({
    parentId: `el${++lists}`,
    items: offered.map(({ value, caption }) => ({ name: value, caption: withLanguageName(STR[caption]) })),
    selectedObjective: getVariableValueWithDefault('LEARNING_OBJECTIVE'),
  });
}
