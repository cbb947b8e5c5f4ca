import { TableSynchronizer } from './TableSynchronizer';

/** Keeps the learner's tables the same here and on the server. Only `DBSync` calls it. */
export const Tresvel = new TableSynchronizer();
