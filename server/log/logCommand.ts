import { logFormat } from '../../app/utils/sync/log/logFormat';
import { accountOf } from '../accounts/accountOf';
import { serverStore } from '../store/serverStore';
import type { Scope } from '../sync/syncedRows';
import { writeVariable } from '../sync/writeVariable';
import { readLog } from './readLog';

const USAGE = `npm run log -- ADDRESS COURSE                           prints the log
npm run log -- ADDRESS COURSE SIZE [Object.function …]  keeps the last SIZE entries, with the calls of these functions
npm run log -- ADDRESS COURSE 0                         switches it off`;

/** Sets or reads the diagnostic log of one account and course. Answers what to print; rejects with a message for the host. */
export async function logCommand([address, course, size, ...functions]: string[]): Promise<string> {
  if (!address || !course || !/^\d+$/.test(size ?? '0') || !functions.every((name) => /^\w+\.\w+$/.test(name))) throw new Error(USAGE);
  const account = await accountOf(address.toLowerCase());
  if (!account) throw new Error(`No account has the address ${address}.`);
  const scope = { uid: account.uid, course };
  return size === undefined ? print(scope) : setUp(scope, Number(size), functions);
}

async function setUp(scope: Scope, size: number, functions: string[]): Promise<string> {
  const traced = new Map<string, string[]>();
  for (const [object = '', name = ''] of functions.map((text) => text.split('.')))
    traced.set(object, [...(traced.get(object) ?? []), name]);
  await serverStore.transaction(async (run) => {
    await writeVariable(run, scope, 'maxLogCount', `${size}`);
    await writeVariable(run, scope, 'tracedObjects', logFormat.encode(JSON.stringify(Object.fromEntries(traced))));
  });
  return `From the next sync on, the log ${size ? `keeps the last ${size} entries` : 'is off'}.`;
}

async function print(scope: Scope): Promise<string> {
  const entries = await serverStore.transaction((run) => readLog(run, scope));
  const lines = entries.map(({ timeMs, topic, message }) => `${new Date(timeMs).toISOString()} [${topic}] ${message}`);
  return lines.map(forTerminal).join('\n') || 'No entry has been synced.';
}

/** An entry is whatever a device sent: it must neither steer the terminal nor pass for two. */
const forTerminal = (line: string) => line.replace(/[^\P{Cc}\n]/gu, ' ').replaceAll('\n', '\n  ');
