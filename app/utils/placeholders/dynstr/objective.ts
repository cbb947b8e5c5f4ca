/*
 * Turns the learner's stored objective and level into the texts and the picture that pages show.
 * The objective's entry in the constants gives a caption, which is a key of the string table, and
 * the text found there gets the language names filled in. A level finds its description through
 * the range written in the key.
 */
import { html } from 'lit-html';
import { CONST } from '../../constants/Constants';
import { getVariableValueWithDefault } from '../../database/dao/settings';
import { STR } from '../../localization/STR';
import { CachedVariable } from '../../variables/CachedVariable';
import { upperFirst } from './upperFirst';
import { withLanguageName } from './withLanguageName';

// What the learner learns for, and how far they are.

const { VALUES, DEFAULT } = CONST.VARIABLE.LEARNING_OBJECTIVE;

function objective() {
  const chosen = getVariableValueWithDefault('LEARNING_OBJECTIVE');
  // A stored value that is no longer in the list falls back to the default, which must therefore
  // be in `VALUES` itself.
  return VALUES.find(({ value }) => value === chosen) ?? VALUES.find(({ value }) => value === DEFAULT)!;
}

export const get_currentLearningObjective = () => withLanguageName(STR[objective().caption]);
export const get_languageGoal = get_currentLearningObjective;
export const get_languageGoalImage = () => html`<img src="./data/assets/images/opt/objective${upperFirst(objective().value)}.jpg" alt="">`;

export const get_objectiveQuestion = () => html`<p>${withLanguageName(STR.objectiveQuestion)}</p>`;
export const get_timeToSpendQuestion = () => html`<p>${withLanguageName(STR.timeToSpendQuestion)}</p>`;

/** The string table has a description for each range of levels: "levelDescriptionCEFR_0_3". */
export function getLevelDescriptionCEFRByLevel(level: number): string {
  const description = Object.entries(STR).find(([key]) => {
    // Any other key gives no range: `Number(undefined)` is NaN, and both comparisons fail. Both
    // ends belong to the range, so "_0_3" takes 0 and 3, but not 3.5.
    const [, from, to] = /levelDescriptionCEFR_(\d+)_(\d+)/.exec(key) ?? [];
    return Number(from) <= level && level <= Number(to);
  });
  return description?.[1] ?? '??';
}

export function get_currentLevelDescriptionCEFR(): string {
  const level = Number.parseFloat(`${CachedVariable.get(CONST.VARIABLE.LEVEL)}`);
  // "?" means that no level is stored as a number, while "??" means a number that is in no range.
  return Number.isNaN(level) ? '?' : getLevelDescriptionCEFRByLevel(level);
}
