import { Latch } from '../Latch';
import { DatabaseError } from './DatabaseError';
import { holdTab } from './holdTab';
import { RowStore, type StoredRow } from './RowStore';
import type { SqlEngine, SqlRow, Statement } from './SqlEngine';
import { SELECT_TOUCHED, type TableKeys, type Touched } from './touched';

/** How often the browser has put this page aside and shown it again. WebKit gives up what such a page was just storing. */
let timesBack = 0;
globalThis.addEventListener?.('pageshow', ({ persisted }) => {
  if (persisted) timesBack++;
});

/**
 * Keeps the learner's tables of a database in the page, row by row, in the browser. The course comes back from its file, and
 * what the learner did comes back from here. One tab at a time does this.
 */
export class KeptRows {
  /** Opens when another tab has the rows, or has changed them and gone: what is here is out of date. */
  readonly takenOver = new Latch();
  readonly #name: string;
  readonly #store: RowStore;
  #letGo = () => {};
  #isClosed = false;
  #found: StoredRow[] = [];
  #keys?: TableKeys;
  /** The last mark that the browser has stored, and the last that it was given to store. */
  #stored = 0;
  #given = 0;

  private constructor(name: string) {
    this.#name = name;
    this.#store = new RowStore(name);
  }

  /** Answers nothing where the browser stores nothing. Rejects while another tab has the rows, unless it is to be taken over. */
  static async open(name: string, takeOver = false): Promise<KeptRows | undefined> {
    if (!('indexedDB' in globalThis)) return undefined;
    const kept = new KeptRows(name);
    await kept.#hold(takeOver);
    try {
      kept.#found = await kept.#store.claim();
      return kept;
    } catch {
      kept.close();
      return undefined;
    }
  }

  /** Whether there are changes that the browser has refused. */
  get isBehind(): boolean {
    return this.#given > this.#stored;
  }

  /** Puts the rows of last time into their tables, with their marks. */
  async restore(engine: SqlEngine, keys: TableKeys): Promise<void> {
    for (const table of Object.keys(keys)) {
      const found = this.#found.filter(({ name }) => name === table);
      if (found.length) await engine.runAll(await restoreStatements(engine, table, found));
    }
    this.#stored = this.#given = this.#found.reduce((last, { mark }) => Math.max(last, mark), 0);
    this.#found = [];
    this.#keys = keys;
  }

  /** Stores what has changed since the last time. Call it after each commit: the change is safe when this resolves. */
  async save(engine: SqlEngine): Promise<void> {
    if (!this.#keys) return;
    const touched = (await engine.run(SELECT_TOUCHED, [this.#stored])).rows as Touched[];
    const newest = touched.at(-1)?.mark ?? 0;
    // Who has changed nothing does not hear of what could not be stored before.
    if (newest <= this.#given) return;
    this.#given = newest;
    const { wasEmptied } = await this.#write(await readRows(engine, this.#keys, touched));
    this.#stored = wasEmptied ? 0 : newest;
    if (wasEmptied) await this.saveAgain(engine);
  }

  /** Gives the browser once more what it has not stored. */
  saveAgain(engine: SqlEngine): Promise<void> {
    this.#given = this.#stored;
    return this.save(engine);
  }

  close = (): void => {
    this.#isClosed = true;
    this.#letGo();
  };

  async remove(): Promise<void> {
    await this.#store.clear();
    this.close();
  }

  async #hold(takeOver = false): Promise<void> {
    this.#letGo = await holdTab(this.#name, takeOver, () => void this.#holdAgain());
  }

  async #holdAgain(): Promise<void> {
    const isHeld = await this.#hold().then(
      () => true,
      () => false,
    );
    // What cannot be read now is told by the next change.
    const isOutdated = !isHeld || (await this.#store.isClaimedSince().catch(() => false));
    if (this.#isClosed) this.#letGo();
    else if (isOutdated) this.#giveUp();
  }

  /** Whoever opens the rows next may be this page, so it lets go of them first. */
  #giveUp(): void {
    this.#letGo();
    this.takenOver.open();
  }

  async #write(rows: StoredRow[]): Promise<{ wasEmptied: boolean }> {
    if (this.takenOver.isOpen) throw new DatabaseError('otherTab');
    const timesBackBefore = timesBack;
    try {
      return await this.#store.write(rows);
    } catch (error) {
      if (error instanceof DatabaseError) {
        this.#giveUp();
        throw error;
      }
      if (timesBack > timesBackBefore) return this.#write(rows);
      throw new DatabaseError('notKept', { cause: error });
    }
  }
}

async function readRows(engine: SqlEngine, keys: TableKeys, touched: Touched[]): Promise<StoredRow[]> {
  const rows = [];
  for (const one of touched) {
    const [row = null] = (await engine.run(`SELECT * FROM ${one.name} WHERE ${keys[one.name]} = ?`, [one.id])).rows;
    rows.push({ ...one, row: row && withoutNulls(row) });
  }
  return rows;
}

const INSERT_MARK = 'INSERT INTO touched (mark, name, id, time) VALUES (?, ?, ?, ?)';

/** Most columns of a learner's card are those of other languages, and the browser takes its time over each. */
function withoutNulls(row: SqlRow): SqlRow {
  const filled: SqlRow = {};
  for (const name in row) if (row[name] !== null) filled[name] = row[name]!;
  return filled;
}

async function restoreStatements(engine: SqlEngine, table: string, found: StoredRow[]): Promise<Statement[]> {
  // The table as it is now decides: a later version may have other columns.
  const { rows: columns } = await engine.run('SELECT name FROM pragma_table_info(?)', [table]);
  const names = columns.map(({ name }) => `${name}`);
  const insert = `INSERT OR REPLACE INTO ${table} (${names.map((name) => `"${name}"`)}) VALUES (${names.map(() => '?')})`;
  const last = found.at(-1)!.id;
  return [
    ...found.flatMap(({ row }): Statement[] => (row ? [[insert, names.map((name) => row[name] ?? null)]] : [])),
    ...found.map(({ mark, name, id, time = null }): Statement => [INSERT_MARK, [mark, name, id, time]]),
    ...(typeof last === 'number' ? countFrom(table, last) : []),
  ];
}

/** So that no new row gets the id of a deleted one. */
const countFrom = (table: string, id: number): Statement[] => [
  ['DELETE FROM sqlite_sequence WHERE name = ?', [table]],
  ['INSERT INTO sqlite_sequence (name, seq) VALUES (?, ?)', [table, id]],
];
