import { Logger } from '../../utils/base/Logger';
import { CategoryExistsError } from '../../utils/database/CategoryType';
import { STR } from '../../utils/localization/STR';
import { DBSync } from '../../utils/sync/DBSync';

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
      this.#fail(error, name);
      return false;
    }
    // Ids are made on the device: an early sync keeps another device from making the same ones.
    void DBSync.syncNow();
    return true;
  }

  startAnew(): void {
    this.isLocked = false;
    this.failure = '';
  }

  #fail(error: unknown, name?: string): void {
    const isTaken = error instanceof CategoryExistsError;
    if (!isTaken) Logger.error(`A form could not be saved: ${error}`);
    this.isLocked = false;
    this.failure = isTaken ? `${STR.CategoryExistsError} ${name}` : STR.formNotSavedMsg;
    this.draw();
  }
}
