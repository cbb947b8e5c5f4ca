import { Logger } from '../base/Logger';
import { CONST } from '../constants/Constants';
import { DBDAO } from '../database/DBDAO';
import { DBImporter } from '../database/DBImporter';
import { DynValues } from '../database/DynValues';
import { EXTREME_VARIABLES } from '../database/sync/wire';
import { Device } from '../device/Device';
import { Notifications } from '../native/Notifications';
import { CachedVariable } from '../variables/CachedVariable';
import type { ServerAnswer } from './TableSync';

const { USER_ID, ALREADY_SYNC } = CONST.VARIABLE;

/** Brings the app in line with the rows that a sync has written. Those are safe by now, so a step that fails holds up no other. */
export async function takeInAnswer(answer: ServerAnswer, nbUpdated: number): Promise<void> {
  const steps = [
    // First: until then, a variable that is set is compared with a value that the table no longer has.
    () => mergeVariables(answer),
    () => CachedVariable.set(USER_ID, CachedVariable.get(USER_ID) || answer.uid),
    DBImporter.importUserCards,
    DBImporter.relinkZorvContent,
    () => ensureStatValuesGoUp(answer),
    ...(nbUpdated > 0 ? [() => DynValues.refreshValues(), planRemindersAnew] : []),
    () => CachedVariable.set(ALREADY_SYNC, true),
  ];
  for (const step of steps) await step().catch(logFailure);
}

const logFailure = (error: unknown): void => Logger.error(`What the sync brought was not taken in: ${error}`);

async function mergeVariables({ data, deleted }: ServerAnswer): Promise<void> {
  if (!['variable', 'user_variable'].some((table) => data[table]?.length || deleted[table])) return;
  for (const { name, value } of data.variable ?? []) await keepTrueValue(`${name}`, `${value}`);
  await CachedVariable.loadAll({ dropMissing: true });
}

async function keepTrueValue(name: string, received: string): Promise<void> {
  const own = Number(CachedVariable.get(name));
  const choose = EXTREME_VARIABLES.get(name);
  if (!own || choose?.(own, Number(received)) !== own) return;
  CachedVariable.clearCacheAndSetForName(name, received);
  await CachedVariable.set(name, own);
}

/** A running total from a device that knew less must not make the curve fall. */
async function ensureStatValuesGoUp({ data }: ServerAnswer): Promise<void> {
  for (const name of CONST.ACCUMULATIVE_STAT_NAMES) {
    const dates = (data.stat ?? []).filter((row) => row.name === name).map((row) => Number(row.date));
    if (!dates.length) continue;
    const earliest = dates.reduce((one, other) => Math.min(one, other));
    await DBDAO.ensureStatValuesGoUp(earliest, name);
  }
}

/** The phone may ask the learner something here, so the sync does not wait. */
async function planRemindersAnew(): Promise<void> {
  if (Device.isNativeShell && Device.isIOS && !Notifications.areIOSNotificationsDenied())
    Notifications.allowIOSNotifications(true).catch(logFailure);
  Notifications.invalidate();
  Notifications.refresh().catch(logFailure);
}
