import '../../style/main.css';
import '../../style/explore.css';
import { nothing, render } from 'lit-html';
import type { Statement } from '../../app/platform/sql/SqlEngine';
import { DB } from '../../app/utils/database/DB';
import { DBSQL } from '../../app/utils/database/DBSQL';
import { Localization } from '../../app/utils/localization/Localization';
import { CachedVariable } from '../../app/utils/variables/CachedVariable';
import { ExploreView } from '../../app/views/explore/ExploreView';
import { SearchView } from '../../app/views/explore/SearchView';
import { ratio, timed } from '../ratio.mjs';
import { copyDatabase } from './copyDatabase';

// The screens without the router and its moves, each against its own statements on the bare engine and its own markup as a text.

const RUNS = 41;

const layOut = (panel: HTMLElement) => panel.scrollHeight;

/** Each run starts on an empty panel: rows that are only patched would be quicker. */
function empty(panel: HTMLElement): void {
  render(nothing, panel);
  layOut(panel);
}

/** The rows are laid out for the move to the screen, and once more with their meters. */
async function browse(place: ExploreView['options']): Promise<void> {
  const view = ExploreView.on('explore', place);
  await view.prepare();
  layOut(view.el);
  await view.showMeters();
}

const search = (text: string): Promise<void> => new SearchView({}).search(text);

async function statementsOf(work: () => Promise<void>): Promise<Statement[]> {
  const statements: Statement[] = [];
  const { run } = DBSQL;
  DBSQL.run = (...statement) => {
    statements.push(statement);
    return run.apply(DBSQL, statement);
  };
  await work();
  DBSQL.run = run;
  return statements;
}

/** `expected` is something that the screen must show: a quick wrong answer is no result. */
async function compare(panelId: string, expected: string, show: () => Promise<void>): Promise<number> {
  const [panel, barePanel] = [document.getElementById(panelId)!, document.getElementById('bare')!];
  const statements = await statementsOf(show);
  if (!panel.querySelector(expected)) throw new Error(`The screen has no ${expected}`);
  const markup = panel.innerHTML.replace(/<!--.*?-->/g, '');
  async function ours() {
    const ms = await timed(() => show().then(() => layOut(panel)));
    empty(panel);
    return ms;
  }
  async function bare() {
    const ms = await timed(() => {
      for (const [sql, params] of statements) bareEngine.exec(sql, params);
      barePanel.innerHTML = markup;
      layOut(barePanel);
    });
    barePanel.replaceChildren();
    layOut(barePanel);
    return ms;
  }
  empty(panel);
  return ratio(RUNS, ours, bare);
}

await Localization.init();
await DB.init();
await CachedVariable.loadAll();
const bareEngine = await copyDatabase();

const subList = { level: '3', categoryParentId: 'level_3', indexMin: '0', indexMax: '50' };
const ratios: Record<string, number> = {
  'the root of the categories, with its meters': await compare('explore', '.meter-wrap', () => browse({})),
  'the first sub-list of level 3': await compare('explore', '.card_49', () => browse(subList)),
};
for (const text of ['a', 'casa', 'niño']) ratios[`a search for "${text}"`] = await compare('search', '.card_0', () => search(text));
document.body.innerHTML = `<output>${JSON.stringify(ratios)}</output>`;
