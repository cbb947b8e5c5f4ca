import { DBDAO } from '../utils/database/DBDAO';
import type { TopicStatistic } from '../utils/database/dao/topicStatistics';

/** One meter: a level or a category. `percent` is undefined until its cards are counted. */
export type Statistic = TopicStatistic & { percent?: number };

const computePercent = ({ value1, value2 }: TopicStatistic): number => (value2 ? Math.round((100 * value1) / value2) : 0);

/** The meters of the statistics screens. The learner's history is the service of the same name. */
export const Statistics = {
  /** A mode that does not exist has no rows. */
  async fetch(mode: string): Promise<Statistic[]> {
    if (mode === 'byCategory') return DBDAO.getStatisticsByCategory();
    return mode === 'byLevel' ? DBDAO.getStatisticsByLevel() : [];
  },

  /** Levels come with their counts; those of categories are taken now. */
  async computeValues(rows: Statistic[]): Promise<Statistic[]> {
    const counted = rows[0]?.father_id === 'byCategory' ? await DBDAO.getNbCardsByCat_Rec(rows) : rows;
    return counted.map((row) => ({ ...row, percent: computePercent(row) }));
  },
};
