import type { SqlRow } from '../../../platform/sql/SqlEngine';
import { columnsOf, USER_TABLES } from '../schema';

// What a device and the server say to each other. Both sides import this file.

export type UserTable = keyof typeof USER_TABLES;

/** Times are in milliseconds on the server's clock. Only progress rows have answers; a deleted one has -1 of them. */
export type Version = { changedAt: number; answeredAt: number; answers: number };

/** A row travels without its id and its empty columns, as null when it is deleted. `key` names it on every device. */
export type WireRow = { table: UserTable; key: string; row: SqlRow | null };

export type SentRow = WireRow & {
  /** Of a change that no answer has confirmed. Null for a row that is sent again unchanged. */
  mark: number | null;
  /** Of the last change, on the device's clock. */
  time: number;
  /** The last one that the device has received for this row. */
  version: Version | null;
};

/** `isAsSent`: the request has brought this very row. */
export type AnsweredRow = WireRow & { version: Version; isAsSent: boolean };

export type Counts = { nbCardKnown: number; nbCardToReview: number; nbUserCard: number };

/** 1 asks for all rows, -1 for none. */
export type DateMarker = 1 | -1;

/** An opening of a database, and the last mark that a request of it can have brought. */
export type OpeningMark = { opening: string; mark: number };

/** A device forgets older ones. */
export const MOST_EARLIER_OPENINGS = 20;

export type WireRequest = {
  info: Partial<Counts>;
  course: string;
  /** The same in all requests of a sync. */
  cursor: string | null;
  /** Of the answer before this one in the same sync. A store that does not know it was restored since, and lacks what that one had. */
  previousCursor: string | null;
  marker: DateMarker | null;
  /** How far the server's clock is ahead of the device's, in milliseconds. Only rows need it, and an answer before them has told it. */
  serverAhead: number;
  /** Made at each opening of the database: marks rise only within one. */
  opening: string;
  /** Those before this one whose requests may still arrive. Their changes are in this database, so the request brings them all. */
  earlier: OpeningMark[];
  rows: SentRow[];
};

export type WireAnswer = Counts & {
  uid: number;
  /** The server's clock. */
  now: number;
  cursor: string;
  rows: AnsweredRow[];
  clientShouldSendAllData: boolean;
  serverShouldSendAllData: boolean;
  token?: string;
};

/** The server has stored nothing of this request, and wants all rows. */
export type UnknownCursor = { isCursorUnknown: true };

/** Begins the keys that stand for ids which a device has given out by itself. */
export const KEY_PREFIX = 'key:';

export const isVariableTable = (table: UserTable): boolean => table === 'variable' || table === 'user_variable';

/** Variables of which the smaller or the larger value stays, whoever wrote last. */
export const EXTREME_VARIABLES = new Map([
  ['FirstRunTime', Math.min],
  ['currentLearningStreak', Math.max],
]);

/** The columns that travel, each with its declared type. */
export const wireColumns = (table: UserTable): [name: string, type: string][] =>
  Object.entries(columnsOf(table)).filter(([name]) => name !== USER_TABLES[table]);

/** What a device has before it first hears of an account is a default: the account's value takes its place. */
export const isDefaultVariable = ({ table, key, version }: Pick<SentRow, 'table' | 'key' | 'version'>, cursor: string | null): boolean =>
  isVariableTable(table) && !version && !cursor && !(table === 'variable' && EXTREME_VARIABLES.has(key));
