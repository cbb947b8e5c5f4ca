import '../../style/main.css';
import '../../style/card.css';
import { createStore, promisifyRequest } from 'idb-keyval';
import { Card } from '../../app/models/Card';
import type { SqlRow, SqlValue, Statement } from '../../app/platform/sql/SqlEngine';
import { DB } from '../../app/utils/database/DB';
import { DBSQL } from '../../app/utils/database/DBSQL';
import { USER_ID_DELIMITER } from '../../app/utils/database/schema';
import { Localization } from '../../app/utils/localization/Localization';
import { AdvancedFlashCardsView } from '../../app/views/card/AdvancedFlashCardsView';
import { fromFields } from '../../app/views/card/cardTexts';
import { ratio, timed } from '../ratio.mjs';
import { runBare } from './bareEngine';
import { copyDatabase } from './copyDatabase';

const LINES = 1000;
const RUNS = 21;
const KEYS = { user_card: 'id', card: 'id', card_stat: 'card_id' };

const lines = Array.from({ length: LINES }, (_, index) => `el niño número ${index};"the child; number ${index}"\r\n`);
const file = new File(lines, 'cards.csv', { type: 'text/csv' });
const layOut = (panel: HTMLElement) => panel.scrollHeight;

async function emptyForm(): Promise<AdvancedFlashCardsView> {
  const view = new AdvancedFlashCardsView({});
  await view.prepare();
  layOut(view.el);
  return view;
}

/** The texts of fields are no part of their markup unless they are put there. */
function markupOf(panel: HTMLElement): string {
  const copy = panel.cloneNode(true) as HTMLElement;
  for (const field of copy.querySelectorAll('textarea')) field.textContent = field.value;
  return copy.innerHTML.replace(/<!--.*?-->/g, '');
}

function compareReading(markup: string): Promise<number> {
  const barePanel = document.getElementById('bare')!;
  async function ours() {
    const view = await emptyForm();
    const ms = await timed(() => view.importCsv(file).then(() => layOut(view.el)));
    await emptyForm();
    return ms;
  }
  async function bare() {
    const ms = await timed(() => layOut(Object.assign(barePanel, { innerHTML: markup })));
    barePanel.replaceChildren();
    layOut(barePanel);
    return ms;
  }
  return ratio(RUNS, ours, bare);
}

type OwnRow = { table: string; filled: [name: string, value: SqlValue][] };

async function readOwnRows(): Promise<OwnRow[]> {
  const rows: OwnRow[] = [];
  for (const [table, key] of Object.entries(KEYS))
    for (const row of await DBSQL.select(`SELECT * FROM ${table} WHERE ${key} > ${USER_ID_DELIMITER}`))
      rows.push({ table, filled: Object.entries<SqlValue>(row).filter(([, value]) => value !== null) });
  return rows;
}

const toInsert = ({ table, filled }: OwnRow): Statement => [
  `INSERT INTO ${table} (${filled.map(([name]) => `"${name}"`)}) VALUES (${filled.map(() => '?')})`,
  filled.map(([, value]) => value),
];

const inBareStore = createStore('bare', 'rows');

/** In one change, as the plainest page would. */
const putIntoBareStore = (rows: SqlRow[]): Promise<void> =>
  inBareStore('readwrite', (store) => {
    for (const [key, row] of rows.entries()) store.put(row, key);
    return promisifyRequest(store.transaction);
  });

async function compareSaving({ rows }: AdvancedFlashCardsView): Promise<number> {
  const bareEngine = await copyDatabase();
  const deletes = Object.entries(KEYS).map(([table, key]): Statement => [`DELETE FROM ${table} WHERE ${key} > ${USER_ID_DELIMITER}`]);
  const save = () => Card.createAll(rows.map((row) => ({ ...fromFields(row), category: row.category })));
  await save();
  const ownRows = await readOwnRows();
  if (ownRows.length !== 3 * LINES) throw new Error(`${ownRows.length} rows were stored`);
  const inserts = ownRows.map(toInsert);
  // The browser keeps what is the learner's. The course comes back from its file.
  const kept = ownRows.filter(({ table }) => table !== 'card').map(({ filled }): SqlRow => Object.fromEntries(filled));
  async function ours() {
    await DBSQL.batch(deletes);
    return timed(save);
  }
  function bare() {
    runBare(bareEngine, deletes);
    return timed(async () => {
      runBare(bareEngine, inserts);
      await putIntoBareStore(kept);
    });
  }
  return ratio(RUNS, ours, bare);
}

await Localization.init();
await DB.init();
if (!DBSQL.database?.isKept) throw new Error('This browser stores nothing');
const filled = await emptyForm();
await filled.importCsv(file);
if (filled.el.querySelectorAll('fieldset').length !== LINES) throw new Error('The form has not read the file');

const ratios = { reading: await compareReading(markupOf(filled.el)), saving: await compareSaving(filled) };
document.body.innerHTML = `<output>${JSON.stringify(ratios)}</output>`;
