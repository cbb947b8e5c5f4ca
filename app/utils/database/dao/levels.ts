import type { SqlValue } from '../../../platform/sql/SqlEngine';
import { CONST } from '../../constants/Constants';
import { Localization } from '../../localization/Localization';
import { CachedVariable } from '../../variables/CachedVariable';
import { getVariableValueWithDefault } from './settings';

type Fragment = { sql: string; params: SqlValue[] };

/** The learner's level, 0 before one is known. */
export const getCurrentLevel = (): number => Number.parseInt(String(CachedVariable.get(CONST.VARIABLE.LEVEL)), 10) || 0;

/**
 * The cards with their `corrected_level`, which adapts the level to the learner's objective. Read it in place of the
 * table `card`, and bind its values before those of the rest of the statement.
 */
export function buildLevelCorrectionSubQuery(): Fragment {
  const { sql, params } = correctedLevel(getVariableValueWithDefault('LEARNING_OBJECTIVE'));
  return { sql: `(SELECT card.*, ${sql} AS corrected_level FROM card) AS card`, params };
}

function correctedLevel(objective: string): Fragment {
  if (objective === 'speak') return { sql: 'card.lvlSpeak', params: [] };
  return shiftedLevel(CONST.LEVEL_CORRECTIONS[objective] ?? {}, getCurrentLevel());
}

/**
 * The level after the first rule that fits the card. A rule maps a tag to a shift: one that lowers stops at the current level,
 * and one that raises leaves alone what the learner has behind them.
 */
export function shiftedLevel(shiftByTag: Record<string, string>, currentLevel: number): Fragment {
  const rules = Object.entries(shiftByTag);
  if (!rules.length) return { sql: 'card.level', params: [] };
  const lower = 'WHEN card.tags LIKE ? THEN min(card.level, max(?, card.level + ?))';
  const raise = 'WHEN card.tags LIKE ? AND card.level >= ? THEN max(0, card.level + ?)';
  return {
    sql: `CASE ${rules.map(([, shift]) => (shift.startsWith('-') ? lower : raise)).join(' ')} ELSE card.level END`,
    params: rules.flatMap(([tag, shift]) => [`%${tag}%`, currentLevel, Number(shift)]),
  };
}

/** Cards without a level come last. Within a level, a course variant's own cards come first: they have the higher ids. */
export const orderByCorrectedLevel = (): string =>
  `ifnull(card.corrected_level, 999), card.id ${Localization.isSpecificTypeVersion() ? 'DESC' : 'ASC'}`;
