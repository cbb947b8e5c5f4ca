import type { Run } from '../../../platform/sql/SqlEngine';
import { Util } from '../../base/Util';
import { CONST } from '../../constants/Constants';
import type { CardRecord } from '../cardClass';
import { DBSQL } from '../DBSQL';
import { SQLB } from '../SQLB';
import { PROGRESS_FIELDS } from './cardRecords';

type Saved = CardRecord & { id: number | string };
type Progress = Pick<CardRecord, (typeof PROGRESS_FIELDS)[keyof typeof PROGRESS_FIELDS]>;

const fields = Object.entries(PROGRESS_FIELDS);
const SQL_PROGRESS = `SELECT ${fields.map(([column, field]) => `"${column}" AS "${field}"`)} FROM card_stat WHERE card_id = ?`;

/** Seconds by which each later save moves the due date. The sync does not go by it: rows have versions. */
const NEWER = 0.000001;

/**
 * Makes a change of the learner's progress with a card and stores it:
 * `saveCardStat(card, (card) => SRS.updateCardAfterAnswer(card, ease))`.
 * `change` gets the progress as it is stored at that moment, since a sync or another screen may have changed it after the card was
 * read. The card has the result once it is stored.
 */
export const saveCardStat = <Card extends Saved>(card: Card, change: (card: Card) => void): Promise<void> => saveCardStats([card], change);

/** The same change for several cards, for all of them or for none. */
export async function saveCardStats<Card extends Saved>(cards: Card[], change: (card: Card) => void): Promise<void> {
  const saved = new Map<Card, Card>();
  await DBSQL.transaction(async (run) => {
    // One time for all: of the cards that come into the learning stack together, the easiest are learned first.
    const now = Util.nowInSeconds();
    for (const card of cards) saved.set(card, await writeProgress(run, card, change, now));
  });
  for (const [card, changed] of saved) Object.assign(card, changed);
}

async function writeProgress<Card extends Saved>(run: Run, card: Card, change: (card: Card) => void, now: number): Promise<Card> {
  const [stored] = (await run(SQL_PROGRESS, [card.id])).rows as (Progress | undefined)[];
  const changed = { ...card, ...(stored && withTimes(stored, card)), card_stat_id: Number(card.id) };
  change(changed);
  if (changed.type === CONST.TYPE_TOLEARN) changed.firstAnswered = now;
  if (stored) changed.due += NEWER;
  const columns = fields.map(([column, field]) => [column, changed[field]]);
  await run(...SQLB.buildInsertOrReplaceSQL('INSERT OR REPLACE', 'card_stat', { card_id: card.id, ...Object.fromEntries(columns) }));
  await run('UPDATE card SET card_stat_id = id WHERE id = ?', [card.id]);
  return changed;
}

/** Training steps store nothing: until the next save, their times are in the record alone. */
const withTimes = (stored: Progress, { thinkingTime, averageTime, reviewTime }: CardRecord): Progress =>
  reviewTime > stored.reviewTime ? { ...stored, thinkingTime, averageTime, reviewTime } : stored;

/** Forgets the learner's progress with a card: a bonus will be offered again. */
export const deleteCardStat = (id: number | string): Promise<void> =>
  DBSQL.batch([
    ['DELETE FROM card_stat WHERE card_id = ?', [id]],
    ['UPDATE card SET card_stat_id = NULL WHERE id = ?', [id]],
  ]);
