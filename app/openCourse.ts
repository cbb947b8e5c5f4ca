import { CachedVariable } from './utils/CachedVariable';
import { CONST } from './utils/Constants';
import { DB } from './utils/database/DB';
import { DynValues } from './utils/database/DynValues';
import { theme } from './utils/theme';
import { ZORV } from './utils/ZORV';

/** Runs after every load of the variables: at the start, after a course switch, after a sync that brought some. */
CachedVariable.on('loaded', () => theme.choose(CachedVariable.get(CONST.DARK_MODE_ENABLED_VARIABLE)));

/** Opens the active course, and again with every course switch. Screens that need it wait for "dbIsReady". */
export async function openCourse(): Promise<void> {
  ZORV.course.close();
  await DB.init();
  await CachedVariable.init();
  ZORV.course.open();
  ZORV.trigger('dbIsReady');
  await DynValues.refreshValues();
}
