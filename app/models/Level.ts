import { CONST } from '../utils/constants/Constants';
import { DBDAO } from '../utils/database/DBDAO';
import { CachedVariable } from '../utils/variables/CachedVariable';

/** The learner's level, from which new cards are chosen. */
export const Level = {
  getCurrentLevel: DBDAO.getCurrentLevel,
  setCurrentLevel: (level: number): Promise<void> => CachedVariable.set(CONST.VARIABLE.LEVEL, level),
};
