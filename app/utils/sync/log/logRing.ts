import { clock } from '../../../platform/clock';
import { CONST } from '../../constants/Constants';
import { CachedVariable } from '../../variables/CachedVariable';
import { logFormat } from './logFormat';
import { toLogText } from './toLogText';

const { LOG_COUNT, MAX_LOG_COUNT } = CONST.VARIABLE;

/** What `CachedVariable` logs when an entry was not stored. An entry about that would fail too, and so on without end. */
const OWN_FAILURE = new RegExp(`^The variable (${LOG_COUNT}|${logFormat.SLOT_PREFIX}\\d+) `);

const wholeNumber = (name: string) => Math.max(0, Math.trunc(Number(CachedVariable.get(name))) || 0);

const asText = (message: unknown) => (typeof message === 'string' || message instanceof Error ? `${message}` : toLogText(message));

/** The last entries of the log, each in a variable of the open course, which the sync takes along. */
export const logRing = {
  /** 0 while the log is off, and during a course switch. */
  size: (): number => (CachedVariable.getIsLoaded() ? wholeNumber(MAX_LOG_COUNT) : 0),

  /** Never throws. */
  record(message: unknown, topic: string): void {
    store(message, topic).catch(() => {});
  },
};

async function store(message: unknown, topic: string): Promise<void> {
  const [size, text] = [logRing.size(), asText(message)];
  if (!size || OWN_FAILURE.test(text)) return;
  const count = wholeNumber(LOG_COUNT) + 1;
  const entry = logFormat.writeEntry(clock.now(), topic, text);
  await Promise.all([CachedVariable.set(LOG_COUNT, count), CachedVariable.set(`${logFormat.SLOT_PREFIX}${count % size}`, entry)]);
}
