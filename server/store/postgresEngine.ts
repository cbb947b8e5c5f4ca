import pg from 'pg';
import type { Engine, Run, Value } from './Store';

const { INT8, NUMERIC } = pg.types.builtins;

/** The driver would answer counts, sums and large whole numbers as texts. */
const types = {
  getTypeParser: (id: number) => (id === INT8 || id === NUMERIC ? Number : pg.types.getTypeParser(id)),
} as pg.CustomTypesConfig;

function numbered(sql: string): string {
  let count = 0;
  return sql.replace(/'[^']*'|\?/g, (part) => (part === '?' ? `$${++count}` : part));
}

/** Its transactions run side by side: one that reads before it writes begins with `lockAccount`. */
export function postgresEngine(url: string): Engine {
  const pool = new pg.Pool({ connectionString: url, types });
  // Unheard, a connection that breaks would end the process. A transaction on it fails by itself.
  pool.on('error', (error) => console.error(`A connection to the database broke: ${error.message}`));
  pool.on('connect', (client) => client.on('error', () => {}));

  async function transaction<T>(work: (run: Run) => Promise<T>): Promise<T> {
    const client = await pool.connect();
    const run: Run = async <Row>(sql: string, params?: Value[]) => (await client.query(numbered(sql), params)).rows as Row[];
    try {
      await run('BEGIN');
      const value = await work(run);
      await run('COMMIT');
      return value;
    } catch (error) {
      await run('ROLLBACK').catch(() => {});
      throw error;
    } finally {
      client.release();
    }
  }

  return { transaction, close: () => pool.end(), lockTables: (run) => run('SELECT pg_advisory_xact_lock(1)') };
}
