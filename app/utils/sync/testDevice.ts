import { SqlDatabase } from '../../platform/sql/SqlDatabase';
import type { SqlEngine, SqlRow, SqlValue } from '../../platform/sql/SqlEngine';
import { cardClass } from '../database/cardClass';
import { DBDAO } from '../database/DBDAO';
import { DBSQL } from '../database/DBSQL';
import { USER_TABLES } from '../database/schema';
import { openTestCourse } from '../database/testCourse';
import { type Ease, SRS } from '../learning/SRS';
import type { Credentials, SyncRequest, SyncResult } from './TableSync';
import { TableSynchronizer } from './TableSynchronizer';

const tables = Object.keys(USER_TABLES).map((tableName) => ({ tableName }));

type Options = { url?: string; course?: string; timeoutMs?: number };

/** For tests: a database with a course of twenty cards, and its side of the sync. It keeps its token as the app does. */
export class TestDevice {
  readonly tresvel = new TableSynchronizer();

  private constructor(
    public database: SqlDatabase,
    public credentials: Credentials,
    readonly options: Options,
  ) {}

  static async open(credentials: Credentials, options: Options = {}): Promise<TestDevice> {
    const device = new TestDevice(await openTestCourse({ cards: Array(20).fill({}) }), credentials, options);
    await device.#init();
    return device;
  }

  /** The app's own operations go to this device from now on. */
  use(): this {
    DBSQL.database = this.database;
    return this;
  }

  select = async (sql: string, ...params: SqlValue[]): Promise<SqlRow[]> => (await this.database.run(sql, params)).rows;

  sync = (request: Partial<SyncRequest> = {}): Promise<SyncResult> =>
    this.tresvel.syncNow({
      credentials: this.credentials,
      keepToken: async (secret) => {
        this.credentials = { ...this.credentials, secret };
      },
      ...request,
    });

  /** The same rows in a database that is opened anew, as on a phone. */
  async reload(): Promise<void> {
    const { run } = this.database;
    const engine: SqlEngine = {
      isFile: true,
      run,
      runAll: async (statements) => {
        for (const statement of statements) await run(...statement);
      },
      step: async (step) => void (await run(step)),
      close: this.database.close,
      remove: this.database.remove,
    };
    this.database = new SqlDatabase(engine);
    await this.#init();
  }

  #init() {
    const { url = 'http://server.test/content/appsync', course = 'es', timeoutMs = 60_000 } = this.options;
    return this.tresvel.initSync({
      tables,
      database: this.database,
      syncInfo: { userEmail: this.credentials.email, course },
      url,
      timeoutMs,
    });
  }
}

/** On the device in use. The thinking time of a progress row tells which answer it is. */
export const answerCard = (id: number, ease: Ease, thinkingTime: number) =>
  DBDAO.saveCardStat({ ...cardClass, id }, (card) => {
    SRS.updateCardAfterAnswer(card, ease);
    card.thinkingTime = thinkingTime;
  });
