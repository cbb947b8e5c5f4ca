import { clock } from '../../platform/clock';
import { Logger } from '../base/Logger';
import { ZORV } from '../base/ZORV';
import { CONST } from '../constants/Constants';
import { DBSQL } from '../database/DBSQL';
import { Device } from '../device/Device';
import { STR, type StringKey } from '../localization/STR';
import { DynSTR } from '../placeholders/DynSTR';
import type { Exchanged, OpenCourse } from './DBSync';
import { checkBackupinconsistency } from './fullBackup';
import { report, type SyncOptions, type SyncReport } from './SyncReport';
import { sendRest } from './sendRest';
import { noteAccount, readCredentials, replaceSecret } from './syncCredentials';
import { syncInfo } from './syncInfo';
import type { Credentials, SyncedTable, SyncRequest, SyncResult, TableSync } from './TableSync';
import { Tresvel } from './Tresvel';
import { takeInAnswer } from './takeInAnswer';

export { confirmFirstSync } from './confirmFirstSync';

const TABLES_TO_SYNC: readonly SyncedTable[] = [
  { tableName: 'card_stat' },
  { tableName: 'stat' },
  { tableName: 'user_card' },
  { tableName: 'user_category' },
  { tableName: 'variable' },
  { tableName: 'user_variable' },
];
const HTTP_STATUS_UNAUTHORISED = 401;

// The companion site's frame keeps nothing that has not been sent.
globalThis.addEventListener?.('pagehide', () => {
  if (Device.isWebPlatform) sendRest({ keepalive: true }).catch((error) => Logger.debug(`Not sent: ${error}`));
});

Tresvel.log = (message) => Logger.debug(message);
// After a log-out a sync ends early, which is no fault.
Tresvel.error = (message) => (DynSTR.get_UserEmail() ? Logger.error(message) : Logger.debug(message));

const REASONS = new Map<string, StringKey>([
  ['timeout', 'syncNoAnswer'],
  ['noConnection', 'syncNoConnection'],
  ['badAnswer', 'syncBadAnswer'],
]);

let configured: { open: OpenCourse; done: Promise<void> } | undefined;
/** Goes along with the next sync, once. `time` is in ms from the start of the sync that failed. */
let previousSyncError: { errCode: string; time: number } | undefined;

/** The table sync, set up once for each `DBSync.init`. */
export async function tableSyncFor(open: OpenCourse): Promise<TableSync> {
  if (configured?.open !== open) configured = { open, done: configure(open) };
  await configured.done.catch((error) => {
    configured = undefined;
    throw error;
  });
  return Tresvel;
}

const configure = async ({ database, course }: OpenCourse): Promise<void> =>
  Tresvel.initSync({ tables: TABLES_TO_SYNC, database, syncInfo: await syncInfo(course), url: syncUrl(), timeoutMs: CONST.SYNC_TIMEOUT });

function syncUrl(): string {
  const host = Device.isNativeShell && Device.isAndroid ? CONST.zorvSyncFallbackURL : CONST.zorvSyncBaseUrl;
  const method = DynSTR.get_AuthMethod();
  return `${host}/content/appsync${method === CONST.AUTH_METHOD.EMAIL ? '' : `?authenticationMethod=${method}`}`;
}

export async function syncOnce(open: OpenCourse, options: SyncOptions, onAnswer: () => void): Promise<Exchanged> {
  const isSignedIn = noteAccount();
  // Time has passed since the sync was asked for: this code was fetched, and an iPhone may have had a question.
  if (!isSignedIn()) return report('cancelled');
  options.progress?.(STR.synchronizeInProgress);
  const endWhenLeft = () => {
    if (!isSignedIn()) throw new Error('The learner has logged out');
  };
  const sender = { credentials: await readCredentials(), onAnswer, onWrite: endWhenLeft };
  const result = await request(open, sender, options);
  if (!result.syncOK && !isSignedIn()) {
    // The next sync may be that of another account.
    previousSyncError = undefined;
    return report('cancelled');
  }
  if (result.codeStr === 'nothingToSend') return report('nothingToSync');
  if (!result.syncOK || !result.serverAnswer) return explainFailure(result, sender.credentials);

  const synced = report('synced', STR.syncSuccessfullMsg, result.status);
  // After a course switch the counts and the variables in memory are those of another database.
  if (open.database !== DBSQL.database) return synced;
  await takeInAnswer(result.serverAnswer, result.nbUpdated);
  if (options.full) return synced;
  return { ...synced, followUp: checkBackupinconsistency(result.serverAnswer, Tresvel.syncInfo!, { ...options, isSignedIn }) };
}

async function request(open: OpenCourse, sender: Omit<SyncRequest, 'keepToken'>, { full, saveBandwidth }: SyncOptions) {
  const startMs = clock.now();
  const tableSync = await tableSyncFor(open);
  // Only now, so that no other sync takes the markers for its own.
  if (full === 'backup') await tableSync.setFirstSync();
  // A backup that failed has left its marker, with which this sync would succeed and bring nothing.
  if (full || tableSync.getLastSyncDate() === -1) await tableSync.setSyncDate(full === 'backup' ? -1 : 1);
  Object.assign(tableSync.syncInfo!, await syncInfo(open.course), { previousError: previousSyncError });

  const keepToken = async (secret: string) => {
    await replaceSecret(sender.credentials, secret);
    sender.credentials = { ...sender.credentials!, secret };
  };
  const result = await tableSync.syncNow({ ...sender, saveBandwidth, keepToken });
  if (result.codeStr !== 'nothingToSend')
    previousSyncError = result.syncOK ? undefined : { errCode: result.codeStr, time: clock.now() - startMs };
  // The rows stay out of the log: they hold what the learner wrote.
  Logger.debug(`Parse sync results: ${JSON.stringify({ ...result, serverAnswer: undefined })}`);
  return result;
}

/** "HTTP 503" is the same in all languages. What has failed on the device itself is for the log. */
function reasonOf({ codeStr, message }: SyncResult): string {
  const key = REASONS.get(codeStr);
  const reason = key ? STR[key] : codeStr === 'httpError' && message;
  return reason ? `\n("${reason}")` : '';
}

async function explainFailure(result: SyncResult, sent: Credentials | null): Promise<SyncReport> {
  const { status } = result;
  if (status !== HTTP_STATUS_UNAUTHORISED) return report('failed', `${STR.syncKoMsg}${reasonOf(result)}`, status);
  await replaceSecret(sent, '');
  if (sent && !(await DynSTR.get_UserPassword())) ZORV.trigger('credentialRefused');
  return report('failed', STR.wrongPassword, status);
}
