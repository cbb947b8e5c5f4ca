import { randomUUID } from 'node:crypto';
import { HTTPException } from 'hono/http-exception';
import { clock } from '../../app/platform/clock';
import { type Account, lockAccount } from '../accounts/accounts';
import { declareTables } from '../store/declareTables';
import type { Run } from '../store/Store';
import { serverStore } from '../store/serverStore';
import { handOver } from './handOver';
import type { Mail } from './Mail';

declareTables('mail', [
  'CREATE TABLE sent_mails (id TEXT PRIMARY KEY, uid BIGINT NOT NULL, time BIGINT NOT NULL)',
  'CREATE INDEX sent_mails_of_account ON sent_mails (uid)',
]);

const MOST_MAILS = 10;
const MAILS_COUNT_MS = 60 * 60_000;

/**
 * Mail goes only to accounts, and only so often, since anyone can ask for it. Rejects with 429 after too many, and with 502 when it
 * could not be handed over. A mail that is costly to make comes as a function, which runs once it is allowed.
 */
export async function sendMail(account: Account, mail: Mail | (() => Promise<Mail>)): Promise<void> {
  const id = await serverStore.transaction((run) => countMail(run, account.uid));
  try {
    await handOver(account.address, typeof mail === 'function' ? await mail() : mail);
  } catch (error) {
    await serverStore.transaction((run) => run('DELETE FROM sent_mails WHERE id = ?', [id]));
    if (error instanceof HTTPException) throw error;
    // The message of a mail server names the address. The original code tells a closed port from a refused certificate.
    const { originalCode, code, responseCode, name } = error as Error & { originalCode?: string; code?: string; responseCode?: number };
    console.error(`A mail to account ${account.uid} failed: ${originalCode ?? code ?? name} ${responseCode ?? ''}`);
    throw new HTTPException(502, { message: 'The mail could not be sent.' });
  }
}

async function countMail(run: Run, uid: number): Promise<string> {
  await lockAccount(run, uid);
  await run('DELETE FROM sent_mails WHERE uid = ? AND time <= ?', [uid, clock.now() - MAILS_COUNT_MS]);
  const sent = await run('SELECT 1 FROM sent_mails WHERE uid = ?', [uid]);
  if (sent.length >= MOST_MAILS) throw new HTTPException(429, { message: 'Too many mails.' });
  const id = randomUUID();
  await run('INSERT INTO sent_mails (id, uid, time) VALUES (?, ?, ?)', [id, uid, clock.now()]);
  return id;
}
