import { Emitter } from '../../platform/Emitter';
import { Latch } from '../../platform/Latch';
import { CachedVariable } from '../CachedVariable';
import { Localization } from '../Localization';
import { Logger } from '../Logger';
import { catchUp } from './build/catchUp';
import { inTurn } from './build/inTurn';
import { databaseName, fillCourse, openCourse } from './build/openCourse';
import { DBSQL } from './DBSQL';

type Events = {
  /** The database of the course is open. Comes again when a later `init` finds it open. */
  ready: void;
  /** The same after a course switch. */
  dbSwitch: void;
  /** Another tab has the database now, and what is written here is not kept. `init` with `takeOver` takes it back. */
  takenOver: void;
};

type Options = {
  /** After a course switch: opens the database of the course that is active now. The old one stays in use until that has succeeded. */
  forceRecreate?: boolean;
  /** Loads the course anew even if the database has it. */
  rebuildContent?: boolean;
  /** Takes the database from another tab. Without this, `init` rejects with the code "otherTab" while one has it. */
  takeOver?: boolean;
};

/** The database of the active course. Its queries go through `DBSQL`. */
class CourseDatabase extends Emitter<Events> {
  readonly #ready = new Latch();
  #name?: string;

  isReady = (): boolean => this.#ready.isOpen;
  whenReady = (): Promise<void> => this.#ready.when();

  init = (options: Options = {}): Promise<void> =>
    inTurn(async () => {
      if (options.forceRecreate || options.takeOver || !DBSQL.database) await this.#open(options);
      this.#ready.open();
      this.trigger(options.forceRecreate ? 'dbSwitch' : 'ready');
    });

  async #open(options: Options): Promise<void> {
    const name = databaseName();
    const before = DBSQL.database;
    // The lite and the full edition of a course share a database.
    if (before && name === this.#name && !before.takenOver.isOpen) return fillCourse(before, options.rebuildContent);
    const database = await openCourse(options);
    if (before) CachedVariable.clearAllAndReset();
    DBSQL.database = database;
    this.#name = name;
    void database.takenOver.when().then(() => database === DBSQL.database && this.trigger('takenOver'));
    if (!before) return;
    await before.close();
    await CachedVariable.init();
  }
}

export const DB = new CourseDatabase();

// The cards of a running app follow its language.
Localization.onContentLanguageChange(() =>
  inTurn(async () => {
    if (DBSQL.database) await fillCourse(DBSQL.database, true);
  }),
);

CachedVariable.on('loaded', () => void inTurn(catchUp).catch((error) => Logger.error(`The database could not catch up: ${error}`)));
