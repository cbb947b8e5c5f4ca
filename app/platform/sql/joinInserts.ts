import type { SqlValue, Statement } from './SqlEngine';

/** About so many values go into one statement. More save no more time. */
const VALUES_AT_ONCE = 900;
/** An insert of one row, all of whose values are bound. */
const ONE_ROW = /^INSERT (?:OR \w+ )?INTO \w+ \([^()]*\) VALUES (\([?, ]+\))$/;

/** The same statements in the same order, with long runs of one insert joined into inserts of many rows, which take less time. */
export function* joinInserts(statements: Statement[]): Generator<Statement> {
  for (let start = 0, end = 0; start < statements.length; start = end) {
    while (statements[end]?.[0] === statements[start]![0]) end++;
    yield* joinRun(statements.slice(start, end));
  }
}

function* joinRun(run: Statement[]): Generator<Statement> {
  const [sql] = run[0]!;
  const row = ONE_ROW.exec(sql)?.[1];
  const width = row?.split(',').length;
  // A row with too few values would take those of the next one.
  if (!width || run.some(([, params]) => params?.length !== width)) return yield* run;
  const size = Math.ceil(VALUES_AT_ONCE / width);
  const joined = sql + `,${row}`.repeat(size - 1);
  let start = 0;
  for (; start + size <= run.length; start += size) {
    const rows = run.slice(start, start + size).map(([, params = []]) => params);
    yield [joined, ([] as SqlValue[]).concat(...rows)];
  }
  yield* run.slice(start);
}
