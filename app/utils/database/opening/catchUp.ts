import { CONST } from '../../constants/Constants';
import { CachedVariable } from '../../variables/CachedVariable';
import { ensureStatValuesGoUp } from '../dao/statistics';
import { shareExportDate } from './exportDate';

const { STAT_CHECK_PERFORMED } = CONST.VARIABLE;

/** What a database still needs once its variables are loaded. */
export async function catchUp(): Promise<void> {
  await shareExportDate();
  await repairStatistics();
}

/** Earlier versions could store a running total that fell. Done once in a database's life. */
async function repairStatistics(): Promise<void> {
  if (CachedVariable.get(STAT_CHECK_PERFORMED)) return;
  for (const name of CONST.ACCUMULATIVE_STAT_NAMES) await ensureStatValuesGoUp(-1, name);
  await CachedVariable.set(STAT_CHECK_PERFORMED, true);
}
