import { DB, type NotSaved } from '../../utils/database/DB';
import { STR } from '../../utils/localization/STR';
import { askInTurn } from './askInTurn';

const messages = { noStorage: 'noStorageMsg', notKept: 'notKeptMsg', notWritten: 'notWrittenMsg' } as const;

const told = new Set<NotSaved>();
/** The notice waits or is on show. */
let isBusy = false;

async function tell(reason: NotSaved): Promise<void> {
  if (isBusy || told.has(reason)) return;
  isBusy = true;
  const answer = await askInTurn({ title: STR.notKeptTitle, message: STR[messages[reason]] });
  // In a browser the learner can go on, and hears it once. On a phone each such change is lost.
  if (answer && reason !== 'notWritten') told.add(reason);
  isBusy = false;
}

/** The learner must know that a reload would lose what they do, whoever has asked for the write that failed. */
export const followNotSaved = (): void => void DB.on('notSaved', (reason) => void tell(reason));
