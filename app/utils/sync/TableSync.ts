import type { SqlDatabase } from '../../platform/sql/SqlDatabase';

export type SyncedTable = { tableName: string };

/** Describes the account, the course and the device. It goes along with every sync, as it is by then. */
export type SyncInfo = {
  userEmail: string;
  /** What `getGeneralAppVersion` answers. All tables but `user_variable` belong to it. */
  course: string;
  nbCardKnown?: number;
  nbCardToReview?: number;
  nbUserCard?: number;
  [field: string]: unknown;
};

/** `secret` is a password, a token or the companion site's "email_hash:". */
export type Credentials = { email: string; secret: string };

export type SyncSetup = {
  tables: readonly SyncedTable[];
  database: SqlDatabase;
  syncInfo: SyncInfo;
  url: string;
  timeoutMs: number;
};

export type SyncRequest = {
  credentials: Credentials | null;
  /** No request is made when nothing has changed here. */
  saveBandwidth?: boolean;
  /** Takes the token that a sync by password brings. It is in no result record. */
  keepToken?: (token: string) => Promise<void>;
  /** Follows each request that the server has answered. Many rows take several. */
  onAnswer?: () => void;
  /** Comes first in the transaction that writes the answer. When it throws, nothing is written. */
  onWrite?: () => void;
};

export type ServerAnswer = {
  uid: number;
  nbCardKnown: number;
  nbCardToReview: number;
  nbUserCard: number;
  syncAllData?: boolean;
  clientShouldSendAllData?: boolean;
  serverShouldSendAllData?: boolean;
  /** By table, the rows that the answer has changed on this device. */
  data: Record<string, Record<string, unknown>[]>;
  /** By table, how many rows the answer has deleted on this device. */
  deleted: Record<string, number>;
};

export type SyncResult = {
  syncOK: boolean;
  /** "nothingToSend" when no request was needed. */
  codeStr: string;
  /** That of the response, 0 without one. */
  status: number;
  message: string;
  /** How many rows the answer has written or deleted here. */
  nbUpdated: number;
  serverAnswer?: ServerAnswer;
};

/** What `DBSync` relies on of `Tresvel`. */
export type TableSync = {
  log(message: string): void;
  error(message: string): void;
  /** Undefined before the first `initSync`. */
  syncInfo?: SyncInfo;
  /** May be called again at any time. The answer to a sync under way still goes to the database that asked. */
  initSync(setup: SyncSetup): Promise<void>;
  /** Reads the three counters with the rows, and writes them into `syncInfo`. Never rejects. */
  syncNow(request: SyncRequest): Promise<SyncResult>;
  /** The next sync sends every row. */
  setFirstSync(): Promise<void>;
  /** 1 makes the server return all rows, -1 none. */
  setSyncDate(marker: 1 | -1): Promise<void>;
  /** In ms. Values of 1 or less are markers. */
  getLastSyncDate(): number;
  hasAlreadySyncedBefore(): Promise<boolean>;
};
