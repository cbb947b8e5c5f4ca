import { Emitter } from '../platform/Emitter';
import type { CategoryRecord } from '../utils/database/cardClass';
import { DBDAO } from '../utils/database/DBDAO';
import { STR } from '../utils/localization/STR';
import { Category } from './Category';

type CategoriesEvents = {
  /** The list holds other categories now. Their progress follows. */
  reset: void;
  /** Every category has its progress. An empty list tells neither this nor the next. */
  progressFetched: void;
  levelsProgressFetched: void;
  categoryParentNameFetched: void;
};

type FetchOptions = {
  /** The progress is left for a later `fetchProgress`. */
  noProgress?: boolean;
  /** A level with fewer cards gets neither a share nor samples. */
  cardThreshold?: number;
};

const queries = {
  fromCategoryParentId: (parentId?: string) => DBDAO.getCategories(parentId),
  forUserCards: () => DBDAO.getCategoriesForUserCards(),
  fetchDialog: () => DBDAO.getDialogs(),
  fetchLevels: () => DBDAO.getLevelCategories(),
};

const percentOf = ({ nbViewed, nbTotal }: { nbViewed: number; nbTotal: number }) =>
  nbTotal ? Math.round((100 * nbViewed) / nbTotal) : null;

/** An ordered list of categories, with the learner's progress in each. */
export class Categories extends Emitter<CategoriesEvents> {
  models: Category[] = [];
  /** Whose children are listed; none at the top of the tree. */
  categoryParentId?: string;
  parentCategoryName = '';
  parentCategoryType: string | null = null;
  /** How deep in the tree the screen is that shows the list. */
  level = 0;

  /** The depth that the rows lead to. */
  get descendantLevel(): number {
    return this.level + 1;
  }

  setParentId(id?: string): void {
    this.categoryParentId = id;
  }

  setLevel(level?: number | string): void {
    this.level = Number(level) || 0;
  }

  getLevel = (): number => this.level;

  fetchById = (id: string): Promise<CategoryRecord | null> => DBDAO.getCategoryFromId(id);

  /** `await dialogs.fetch('fetchDialog')`. Resolves when the progress is there too. */
  async fetch(mode: keyof typeof queries, { noProgress, cardThreshold }: FetchOptions = {}): Promise<void> {
    const models = (await queries[mode](this.categoryParentId)).map((record) => new Category(record));
    await markLocked(models.filter((category) => category.isDialog()));
    if (mode === 'fetchLevels') for (const { id, attributes } of models) attributes.level = Category.getLevelCategoryById(id);
    this.models = models;
    this.trigger('reset');
    if (mode === 'fetchLevels') await this.fetchLevelsProgress(cardThreshold);
    else if (!noProgress) await this.fetchProgress();
  }

  async fetchParentCategoryInfo(): Promise<void> {
    const parent = this.categoryParentId ? await this.fetchById(this.categoryParentId) : { name: STR.theCategories, type: null };
    this.parentCategoryName = parent?.name ?? '';
    this.parentCategoryType = parent?.type ?? null;
    this.trigger('categoryParentNameFetched');
  }

  async fetchProgress(): Promise<void> {
    await Promise.all(this.models.map(fetchCategoryProgress));
    if (this.models.length) this.trigger('progressFetched');
  }

  async fetchLevelsProgress(cardThreshold = 0): Promise<void> {
    await Promise.all(this.models.map((level) => fetchLevelProgress(level, cardThreshold)));
    if (this.models.length) this.trigger('levelsProgressFetched');
  }
}

async function markLocked(dialogs: Category[]): Promise<void> {
  if (!dialogs.length) return;
  const lockedDialogs = await DBDAO.getLockedDialogs_Promise();
  for (const { id, attributes } of dialogs) attributes.locked = lockedDialogs.some((locked) => locked.id === id);
}

/** The cards of sub-categories do not count. */
async function fetchCategoryProgress({ id, attributes }: Category): Promise<void> {
  const counts = await DBDAO.getNbCardsFromCat({ categoryId: id, type: attributes.type });
  Object.assign(attributes, counts, { percent: percentOf(counts) });
}

async function fetchLevelProgress({ id, attributes }: Category, cardThreshold: number): Promise<void> {
  const level = Category.getLevelCategoryById(id);
  const counts = await DBDAO.getNbCardsFromLevel(level);
  Object.assign(attributes, counts);
  if (counts.nbTotal < cardThreshold) return;
  Object.assign(attributes, { percent: percentOf(counts), sampleCards: await DBDAO.getSampleCardsForLevel(level) });
}
