import type { Run, SqlRow, SqlValue } from '../../../platform/sql/SqlEngine';
import { placeholders } from '../dao/filters';

// On a phone each statement is a message, so a sync handles its rows by the hundreds.

const MOST_VALUES = 999;

const slices = <T>(items: T[], size: number): T[][] =>
  Array.from({ length: Math.ceil(items.length / size) }, (_, i) => items.slice(i * size, (i + 1) * size));

/** Runs a statement that ends in "IN" for all the values. */
export async function runIn<Row = SqlRow>(run: Run, sql: string, values: SqlValue[]): Promise<Row[]> {
  const rows = [];
  for (const slice of slices(values, MOST_VALUES)) rows.push(...(await run(`${sql} ${placeholders(slice)}`, slice)).rows);
  return rows as Row[];
}

/** Each row takes the place of the one with its id. Nothing but the given columns is read of it. */
export async function putRows(run: Run, table: string, columns: string[], rows: SqlRow[]): Promise<void> {
  const [names, oneRow] = [columns.map((name) => `"${name}"`), placeholders(columns)];
  for (const slice of slices(rows, Math.floor(MOST_VALUES / columns.length))) {
    const values = slice.flatMap((row) => columns.map((name) => row[name] ?? null));
    await run(`INSERT OR REPLACE INTO ${table} (${names}) VALUES ${slice.map(() => oneRow)}`, values);
  }
}
