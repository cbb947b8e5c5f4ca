import { Logger } from '../../utils/base/Logger';
import { CategoryExistsError } from '../../utils/database/CategoryType';
import { OverLimitError } from '../../utils/database/OverLimitError';
import { syncLimits } from '../../utils/database/sync/syncLimits';
import { Device } from '../../utils/device/Device';
import { writeNumber } from '../../utils/localization/dates';
import { fillText, STR } from '../../utils/localization/STR';
import { DBSync } from '../../utils/sync/DBSync';
import { savedForms } from '../../utils/sync/savedForms';

/** Of a text that is too long. */
const SHOWN_LENGTH = 30;

/** The Save button of a form. It acts once, unless the save fails or the form starts anew. */
export class Saving {
  /** A save runs, or has succeeded. */
  isLocked = false;
  /** What the form says about the last try. */
  failure = '';

  constructor(private readonly draw: () => void) {}

  /** Answers whether `store` has stored. `name` is that of the category that it stores, if it does. */
  async run(store: () => Promise<unknown>, name?: string): Promise<boolean> {
    if (this.isLocked) return false;
    this.isLocked = true;
    try {
      await store();
    } catch (error) {
      this.isLocked = false;
      this.fail(error, name);
      return false;
    }
    // Ids are made on the device: an early sync keeps another device from making the same ones.
    if (Device.isWebPlatform) savedForms.send();
    else void DBSync.syncNow();
    return true;
  }

  startAnew(): void {
    this.isLocked = false;
    this.failure = '';
  }

  /** Says why nothing was saved. */
  fail(error: unknown, name?: string): void {
    this.failure = explain(error, name);
    this.draw();
  }
}

function explain(error: unknown, name?: string): string {
  if (error instanceof CategoryExistsError) return `${STR.CategoryExistsError} ${name}`;
  if (error instanceof OverLimitError) return explainLimit(error);
  Logger.error(`A form could not be saved: ${error}`);
  return STR.formNotSavedMsg;
}

const inMegabytes = (bytes: number): string => writeNumber(Math.ceil(bytes / 100_000) / 10);

function explainLimit({ limit, found, text }: OverLimitError): string {
  const { OWN_CARDS_BYTES, TEXT_LENGTH } = syncLimits;
  if (limit === 'ownCards') return fillText(STR.ownCardsFullMsg, { most: inMegabytes(OWN_CARDS_BYTES), found: inMegabytes(found) });
  const values = { most: writeNumber(TEXT_LENGTH), found: writeNumber(found), text: text.slice(0, SHOWN_LENGTH) };
  return fillText(STR.textTooLongMsg, values);
}
