import { mkdir, readdir, writeFile } from 'node:fs/promises';
import { clock } from '../../app/platform/clock';
import { isStorableRecord } from '../base/isStorableRecord';
import { folders } from '../folders';

/** `record` is what the app has told about itself. */
type HelpRequest = { email: string; message: string; record: object };

/** Anyone may write, so this is all that keeps the disk from filling. */
export const MAX_REQUESTS_A_DAY = 200;

/** Undefined without a message, or without an address to answer to. */
export function readRequest(sent: unknown): HelpRequest | undefined {
  if (!isStorableRecord(sent)) return;
  const { email, message, record } = sent;
  if (typeof email !== 'string' || !/^[^\s@]+@[^\s@]+$/.test(email)) return;
  if (typeof message !== 'string' || !message.trim()) return;
  return { email, message, record: record instanceof Object ? record : {} };
}

/** One numbered file a request, one folder a day. Answers false when the day has no number left. */
export async function storeRequest(request: HelpRequest): Promise<boolean> {
  const received = new Date(clock.now()).toISOString();
  const folder = `${folders.data}/help-requests/${received.split('T')[0]}`;
  await mkdir(folder, { recursive: true });
  const taken = new Set(await readdir(folder));
  const text = JSON.stringify({ received, ...request });
  for (let number = 1; number <= MAX_REQUESTS_A_DAY; number++)
    if (!taken.has(`${number}.json`) && (await create(`${folder}/${number}.json`, text))) return true;
  return false;
}

/** False when the file is there already: of two requests at the same moment, only one gets it. */
async function create(file: string, text: string): Promise<boolean> {
  try {
    await writeFile(file, text, { flag: 'wx', mode: 0o600 });
    return true;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EEXIST') return false;
    throw error;
  }
}
