import type { Run } from './Store';

const declared = new Map<string, string[]>();

/**
 * A topic's tables, as the statements that make them; call it at the top of a module. Each runs once in a store's life, so a
 * change is a further statement at the end of the list. TEXT, BIGINT and DOUBLE PRECISION are the types that both engines have.
 */
export const declareTables = (topic: string, statements: string[]): void => void declared.set(topic, statements);

/** Runs the declared statements that this store has not seen. */
export async function makeTables(run: Run): Promise<void> {
  await run('CREATE TABLE IF NOT EXISTS made_tables (topic TEXT PRIMARY KEY, statements BIGINT NOT NULL)');
  for (const [topic, statements] of declared) {
    const [made] = await run<{ statements: number }>('SELECT statements FROM made_tables WHERE topic = ?', [topic]);
    const missing = statements.slice(made?.statements ?? 0);
    if (!missing.length) continue;
    for (const sql of missing) await run(sql);
    const note = 'INSERT INTO made_tables VALUES (?, ?) ON CONFLICT (topic) DO UPDATE SET statements = excluded.statements';
    await run(note, [topic, statements.length]);
  }
}
