import { DBSQL } from '../DBSQL';
import { SQLB } from '../SQLB';
import { PROGRESS_FIELDS } from './cardRecords';

type Progress = Partial<Record<keyof typeof PROGRESS_FIELDS, number>>;

const start = {
  ...Object.fromEntries(Object.keys(PROGRESS_FIELDS).map((column) => [column, 0])),
  previousEFactor: 2.5,
  eFactor: 2.5,
  tState: 1,
};

/** For tests: the learner has acted on these cards. Under review, unless the progress says otherwise. */
export async function addProgress(cardIds: number[], progress: Progress = {}): Promise<void> {
  await DBSQL.batch(
    cardIds.flatMap((id) => [
      SQLB.buildInsertSQL('card_stat', { card_id: id, ...start, ...progress }),
      ['UPDATE card SET card_stat_id = id WHERE id = ?', [id]],
    ]),
  );
}
