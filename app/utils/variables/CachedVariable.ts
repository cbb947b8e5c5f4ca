import { Emitter } from '../../platform/Emitter';
import { Latch } from '../../platform/Latch';
import { isNotKept } from '../../platform/sql/DatabaseError';
import { Logger } from '../base/Logger';
import * as rows from '../database/dao/variables';
import { getAppVersion } from '../localization/courseRecord';
import { type Scope, VariableScope } from './VariableScope';

/** Stored as text: a number reads as one until the next load, and as its text afterwards. Booleans stay what they are. */
export type VariableValue = string | number | boolean | null;

type VariableEvents = {
  /** All variables are in memory. It comes again after a course switch, and after a sync that brought some. */
  loaded: void;
};
type Entry = { value?: VariableValue };
type Write = { value: VariableValue; scope: Scope };

const { APP_SCOPE, USER_SCOPE, USER_SCOPE_VARIABLES, USER_ACCOUNT_VARIABLE } = VariableScope;

/** What goes along to the next course. */
const RETAINED_APP_VARIABLES: string[] = ['wizard-shown', USER_ACCOUNT_VARIABLE];
const retainedNames = () => new Set([...RETAINED_APP_VARIABLES, ...USER_SCOPE_VARIABLES]);

const tables = {
  [APP_SCOPE]: { create: rows.createVariable, update: rows.updateVariable, remove: rows.removeVariable },
  [USER_SCOPE]: { create: rows.createUserVariable, update: rows.updateUserVariable, remove: rows.removeUserVariable },
};

/** The learner's settings, counters and flags. All are in memory, so that reads need not wait; every change is stored and synced. */
class VariableStore extends Emitter<VariableEvents> {
  /** A course switch puts a new map in place. */
  #entries = new Map<string, Entry>();
  readonly #loaded = new Latch();
  /** Writes that came before the variables were loaded. */
  readonly #held = new Map<string, Write>();
  /** From the last course, for the next one. */
  readonly #retained = new Map<string, Write>();
  #retainedNames = retainedNames();

  getIsLoaded = (): boolean => this.#loaded.isOpen;
  whenLoaded = (): Promise<void> => this.#loaded.when();

  async init(): Promise<void> {
    this.#retainedNames = retainedNames();
    if (!this.#loaded.isOpen) await this.loadAll();
  }

  /** Undefined when there is no such variable, and before they are loaded. */
  get = (name: string): VariableValue | undefined => this.#entries.get(name)?.value;
  getValueOrNull = (name: string): VariableValue => this.get(name) ?? null;
  getValueOrDefault = (name: string, standard: VariableValue): VariableValue => this.get(name) ?? standard;

  /**
   * Reads see the new value at once. Rejects when it could not be stored, with the old value back in place.
   * Before the variables are loaded, name the course that an app-wide value is meant for, or the write is dropped.
   */
  async set(name: string, value: VariableValue, scope: Scope = APP_SCOPE, originatingCourse?: string): Promise<void> {
    if (!this.#loaded.isOpen && !this.hasVariablesToRetain()) return this.#hold(name, { value, scope }, originatingCourse);
    const stored = this.get(name);
    // biome-ignore lint/suspicious/noDoubleEquals: stored values are texts, so 5 is no change of "5", nor true of "1"
    if (value == stored) return;
    const { create, update } = tables[scope];
    await this.#change(name, value, stored === undefined ? create(name, value) : update(name, value));
  }

  /** For a write that nobody waits for. Its failure is logged like that of any other, and goes no further. */
  setInPassing(name: string, value: VariableValue, scope?: Scope): void {
    this.set(name, value, scope).catch(() => {});
  }

  async remove(name: string, scope: Scope = APP_SCOPE): Promise<void> {
    await this.#change(name, undefined, tables[scope].remove(name));
  }

  /** For variables that have gone from the database already. */
  forget(names: readonly string[]): void {
    for (const name of names) this.#entries.delete(name);
  }

  /** For a value that the database holds already: it changes in memory only. */
  clearCacheAndSetForName(name: string, value: VariableValue): void {
    this.#entries.set(name, { value: value === 'true' || value === 'false' ? value === 'true' : value });
  }

  /**
   * Reads the variables of the open database. Those that cannot be read are missing, and are not overwritten either.
   * One that the database does not have stays in memory, but for `dropMissing`.
   */
  async loadAll({ dropMissing = false } = {}): Promise<void> {
    const entries = this.#entries;
    const before = new Map(entries);
    const found = await readAll();
    // The course has been switched meanwhile, and its own load follows.
    if (entries !== this.#entries) return this.whenLoaded();
    // What was set during a course switch has overwritten no row, so there the stored value counts.
    const changed = (name: string) => this.#loaded.isOpen && entries.get(name) !== before.get(name);
    for (const name of before.keys()) if (dropMissing && !changed(name) && !found.has(name)) entries.delete(name);
    for (const [name, value] of found) if (!changed(name)) this.clearCacheAndSetForName(name, value);
    this.#loaded.open();
    const writes = this.#writeWaiting();
    this.trigger('loaded');
    await writes;
  }

  /** Comes before another course's database is opened. */
  clearAllAndReset(): void {
    for (const name of this.#retainedNames) {
      const value = this.get(name);
      if (value) this.#retained.set(name, { value, scope: RETAINED_APP_VARIABLES.includes(name) ? APP_SCOPE : USER_SCOPE });
    }
    this.#entries = new Map();
    this.#loaded.close();
  }

  /** One more of the learner's variables goes along with the next course switch. A value replaces the one that is under way. */
  addVariableToRetain(name: string, value?: VariableValue): void {
    this.#retainedNames.add(name);
    const underWay = this.#retained.get(name);
    if (underWay && value !== undefined) underWay.value = value;
  }

  clearVariableToRetain = (name: string): void => void this.#retainedNames.delete(name);
  hasVariablesToRetain = (): boolean => this.#retained.size > 0;

  async #change(name: string, value: VariableValue | undefined, stored: Promise<void>): Promise<void> {
    const before = this.#entries.get(name);
    const entry: Entry = { value };
    this.#entries.set(name, entry);
    try {
      await stored;
    } catch (error) {
      // What only the browser did not keep still stands in the open database. Otherwise the old value is back, in the entry itself:
      // a later change that fails too looks for it there.
      if (!isNotKept(error)) entry.value = before?.value;
      Logger.error(`The variable ${name} was not stored: ${error}`);
      throw error;
    }
  }

  #hold(name: string, write: Write, originatingCourse?: string): void {
    Logger.error('ERROR : set should call loadAll before using others methods ! ');
    const isMeantForCourse = originatingCourse ? originatingCourse === getAppVersion() : write.scope === USER_SCOPE;
    if (!isMeantForCourse || this.#held.has(name)) return;
    Logger.warn(`variable 'on hold': ${name}`);
    this.#held.set(name, write);
  }

  /** What the last course handed on gives way to what this one has. */
  #writeWaiting(): Promise<unknown> {
    const handedOn = [...this.#retained].filter(([name]) => this.get(name) === undefined);
    const writes = [...handedOn, ...this.#held].map(([name, { value, scope }]) => this.set(name, value, scope));
    this.#retained.clear();
    this.#held.clear();
    return Promise.allSettled(writes);
  }
}

/** The last one counts when a name comes twice. */
async function readAll(): Promise<Map<string, string>> {
  try {
    return new Map((await rows.getAllVariables()).map(({ name, value }) => [name, value]));
  } catch (error) {
    Logger.error(`The variables could not be read: ${error}`);
    return new Map();
  }
}

export const CachedVariable = new VariableStore();
