import { clock } from '../../platform/clock';
import { DB, type NotSaved } from '../../utils/database/DB';
import { STR } from '../../utils/localization/STR';
import { DialogBox } from './DialogBox';

const messages = { noStorage: 'noStorageMsg', notKept: 'notKeptMsg', notWritten: 'notWrittenMsg' } as const;
const LOOK_AGAIN_MS = 200;

const told = new Set<NotSaved>();
/** The notice is under way or on show. */
let isBusy = false;

async function noDialog(): Promise<void> {
  while (DialogBox.isOpen()) await clock.wait(LOOK_AGAIN_MS);
}

async function tell(reason: NotSaved): Promise<void> {
  if (isBusy || told.has(reason)) return;
  isBusy = true;
  // It must not take the place of a question, whose answer someone waits for.
  await noDialog();
  // In a browser the learner can go on, and hears it once. On a phone each such change is lost.
  if (reason !== 'notWritten') told.add(reason);
  void DialogBox.show({ title: STR.notKeptTitle, message: STR[messages[reason]] });
  await noDialog();
  isBusy = false;
}

/** The learner must know that a reload would lose what they do, whoever has asked for the write that failed. */
export const followNotSaved = (): void => void DB.on('notSaved', (reason) => void tell(reason));
