import { CONST } from '../../constants/Constants';
import { LocalParams } from '../../device/LocalParams';
import { Localization } from '../../localization/Localization';
import { CachedVariable } from '../../variables/CachedVariable';

const { ZORV_CONTENT_EXPORT_DATE } = CONST;

/** Names the parameter with the date of the content that a course has on this device, in milliseconds. */
export const exportDateParam = (course: string): string => `${ZORV_CONTENT_EXPORT_DATE}_${course}`;

/** An older date than the one that is known changes nothing. */
export function rememberExportDate(course: string, date: string): void {
  if (Number(date) > Number(LocalParams.getParam(exportDateParam(course)))) LocalParams.setParam(exportDateParam(course), date);
}

/** For an update that the course is about to lose: it may then be offered again. */
export const forgetExportDate = (course: string): void => LocalParams.removeParam(exportDateParam(course));

/** The learner's other devices get to know it by a variable. */
export async function shareExportDate(course = Localization.getGeneralAppVersion()): Promise<void> {
  if (!CachedVariable.getIsLoaded()) return;
  const date = LocalParams.getParam(exportDateParam(course));
  const shared = CachedVariable.getValueOrNull(ZORV_CONTENT_EXPORT_DATE);
  if (Number(date) > Number(shared)) await CachedVariable.set(ZORV_CONTENT_EXPORT_DATE, date);
}
