import { CachedVariable } from '../utils/CachedVariable';
import { CONST } from '../utils/Constants';
import { DBDAO } from '../utils/database/DBDAO';

/** The learner's level, from which new cards are chosen. */
export const Level = {
  getCurrentLevel: DBDAO.getCurrentLevel,
  setCurrentLevel: (level: number): Promise<void> => CachedVariable.set(CONST.VARIABLE.LEVEL, level),
};
