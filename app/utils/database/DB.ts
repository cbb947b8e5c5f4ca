import { Emitter } from '../../platform/Emitter';
import type { SqlDatabase } from '../../platform/sql/SqlDatabase';
import { Logger } from '../base/Logger';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import { CachedVariable } from '../variables/CachedVariable';
import { DBSQL } from './DBSQL';
import { catchUp } from './opening/catchUp';
import { databaseName } from './opening/databaseName';
import { inTurn } from './opening/inTurn';
import { needsUpgradeCheck } from './opening/needsUpgradeCheck';
import { fillCourse, openCourse } from './opening/openCourse';

/** The browser lets the app store nothing at all; it has refused a change, which is tried again; the phone has refused one. */
export type NotSaved = 'noStorage' | 'notKept' | 'notWritten';

type Events = {
  /** The database of the course is open. Comes again when a later `init` finds it open. */
  ready: void;
  /** The same after a course switch. */
  dbSwitch: void;
  /** Another tab has the database now, or has changed it and gone. Comes again with each write that is lost here, until `init` takes it back. */
  takenOver: void;
  /** What the learner does would be gone after a reload. */
  notSaved: NotSaved;
};

type Options = {
  /** After a course switch: opens the database of the course that is active now. The old one stays in use until that has succeeded. */
  forceRecreate?: boolean;
  /** Loads the course anew even if the database has it. */
  rebuildContent?: boolean;
  /** Takes the database from another tab. Without this, `init` rejects with the code "otherTab" while one has it. */
  takeOver?: boolean;
  /** Gives a course switch up. A database that opens after that is closed, not used. */
  signal?: AbortSignal;
};

const UPGRADE_CHECK_DELAY_MS = 2000;

/** The database of the active course. Its queries go through `DBSQL`. */
class CourseDatabase extends Emitter<Events> {
  #isReady = false;
  #name?: string;

  isReady = (): boolean => this.#isReady;
  getCurrentDatabaseName = (): string | undefined => this.#name;

  init = (options: Options = {}): Promise<void> => inTurn(() => (options.forceRecreate ? this.#switch(options) : this.#start(options)));

  async #start(options: Options): Promise<void> {
    const isUpgrade = !DBSQL.database && needsUpgradeCheck();
    if (!DBSQL.database || DBSQL.database.takenOver.isOpen) await this.#open(options);
    this.#isReady = true;
    this.trigger('ready');
    if (isUpgrade) Localization.trigger('forceDBReloadDueToUpgrade', { delay: UPGRADE_CHECK_DELAY_MS });
  }

  async #switch(options: Options): Promise<void> {
    options.signal?.throwIfAborted();
    await this.#open(options);
    this.trigger('dbSwitch');
  }

  async #open(options: Options): Promise<void> {
    const name = databaseName();
    const before = DBSQL.database;
    if (!before) return this.#use(await openCourse(options), name);
    if (name !== this.#name) await this.#openOtherCourse(options, name);
    else if (before.takenOver.isOpen) await this.#takeBack(options, name);
    // The lite and the full edition of a course share a database.
    else return fillCourse(before, options);
    await before.close();
  }

  async #openOtherCourse(options: Options, name: string): Promise<void> {
    const database = await openCourse(options);
    CachedVariable.clearAllAndReset();
    this.#use(database, name);
    await CachedVariable.init();
  }

  async #takeBack(options: Options, name: string): Promise<void> {
    // An answer that is given meanwhile belongs into the database that comes.
    await DBSQL.pauseDuring(openCourse(options).then((database) => this.#use(database, name)));
    // The other tab may have removed some, such as the account's address.
    await CachedVariable.loadAll({ dropMissing: true });
  }

  #use(database: SqlDatabase, name: string): void {
    DBSQL.database = database;
    this.#name = name;
    this.stopListening();
    this.listenTo(database, 'refused', (code) => (code === 'otherTab' ? this.trigger('takenOver') : this.trigger('notSaved', code)));
    void database.takenOver.when().then(() => database === DBSQL.database && this.trigger('takenOver'));
    // In the companion site's frame the account is the store.
    if (!database.isKept && !database.takenOver.isOpen && !Device.isWebPlatform) this.trigger('notSaved', 'noStorage');
  }
}

export const DB = new CourseDatabase();

// The cards of a running app follow its language.
Localization.onContentLanguageChange(() =>
  inTurn(async () => {
    if (DBSQL.database) await fillCourse(DBSQL.database, { rebuildContent: true });
  }),
);

CachedVariable.on('loaded', () => void inTurn(catchUp).catch((error) => Logger.error(`The database could not catch up: ${error}`)));
