import type { StoredCard } from '../../app/utils/database/cardClass';

/** A card as a row shows it. A locked bonus shows nothing but its `title`. */
export type RowCard = StoredCard & { bonusLocked?: boolean };
