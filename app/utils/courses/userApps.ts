import { CONST } from '../constants/Constants';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';
import { CachedVariable } from '../variables/CachedVariable';
import { VariableScope } from '../variables/VariableScope';

// The courses of the account are in a variable, and those that this device has used in a local parameter of the same name.

const { USER_APPS } = CONST.VARIABLE;

export type UserApp = { name: string; lng: string; date_fetched?: string };
export type UserApps = { apps: UserApp[]; server_fetched?: true };

const entryName = (course: string) => `zorv_${course.replace('-lite', '')}`;

export const buildCurrentAppInfo = (): UserApp => ({
  name: entryName(Localization.getAppVersion()),
  lng: Localization.LOCALIZED.LANGUAGE_ORIGINAL,
});

export const shouldAddAppNamed = (record: UserApps, course: string): boolean => !record.apps.some(({ name }) => name === entryName(course));

/** With the active course at its end, unless it has it. */
export const withActiveCourse = (record: UserApps, more?: Partial<UserApp>): UserApps =>
  shouldAddAppNamed(record, Localization.getAppVersion())
    ? { ...record, apps: [...record.apps, { ...buildCurrentAppInfo(), ...more }] }
    : record;

/** Null when there is none, or none that can be read. */
export function getExistingAppsInfo({ isLocal = false } = {}): UserApps | null {
  try {
    const text = isLocal ? LocalParams.getParam(USER_APPS) : CachedVariable.get(USER_APPS);
    const record = JSON.parse(`${text}`.replaceAll("'", '"'));
    return record.apps.every(({ name }: UserApp) => typeof name === 'string') ? record : null;
  } catch {
    return null;
  }
}

/** The device's record with the active course in it. Nothing is stored. */
export const getOrSetLocalAppsInfo = (): UserApps => withActiveCourse(getExistingAppsInfo({ isLocal: true }) ?? { apps: [] });

/** Whether the server has told this device which courses the account has. */
export function hasExistingAppsInfo(): boolean {
  const record = getExistingAppsInfo() ?? getExistingAppsInfo({ isLocal: true });
  return record?.server_fetched === true && record.apps.length > 0;
}

const storedForm = (record: UserApps) => JSON.stringify(record).replaceAll('"', "'");

export const storeLocalApps = (record: UserApps): void => LocalParams.setParam(USER_APPS, storedForm(record));
export const storeAccountApps = (record: UserApps): Promise<void> =>
  CachedVariable.set(USER_APPS, storedForm(record), VariableScope.USER_SCOPE);

/** Puts the active course into both records. Answers whether it is new on this device. */
export async function noteActiveCourse(): Promise<boolean> {
  if (!shouldAddAppNamed(getExistingAppsInfo({ isLocal: true }) ?? { apps: [] }, Localization.getAppVersion())) return false;
  storeLocalApps(getOrSetLocalAppsInfo());
  // The failure is logged, and the server's next answer brings the course.
  await storeAccountApps(withActiveCourse(getExistingAppsInfo() ?? { apps: [] })).catch(() => {});
  return true;
}
