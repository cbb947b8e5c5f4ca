import type { CategoryRecord, StoredCard } from '../cardClass';
import { selectCards, selectCategories } from './cardRecords';
import type { CategoryKey } from './categories';
import { SQL_CARDS_WITH_PROGRESS } from './filters';

/** The dialogs, and the category of dialog stories in place of the stories. Those of bonuses and packs are listed there. */
export const getDialogs = (): Promise<CategoryRecord[]> =>
  selectCategories(
    `SELECT * FROM unified_category_view WHERE id = '190000'
      OR (id LIKE 'dialog_%' AND father_cat_id NOT IN ('190000', 'bonus_130000', 'pack_1640679')) ORDER BY priority`,
  );

/** Dialogs that the learner has yet to unlock. A bonus card with other tags beside locks none. */
export const getLockedDialogs_Promise = (): Promise<CategoryRecord[]> =>
  selectCategories(
    `SELECT * FROM unified_category_view
      WHERE type = 'D' AND id IN (SELECT category FROM card WHERE card_stat_id IS NULL AND tags IN ('mem', 'mature'))`,
  );

/** The lines of a dialog as they are spoken. */
export const getCardsFromDialogCat = ({ categoryId }: CategoryKey, max?: number): Promise<StoredCard[]> =>
  selectCards(
    `SELECT * FROM ${SQL_CARDS_WITH_PROGRESS} WHERE card.category = ? ORDER BY card.row, ifnull(card.level, 0), card.id LIMIT ?`,
    [categoryId, max || 1000],
  );
