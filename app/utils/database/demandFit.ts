import { DBSQL } from './DBSQL';
import { OverLimitError } from './OverLimitError';
import { contentKind } from './opening/contentKind';
import { columnsOf } from './schema';
import { syncLimits } from './sync/syncLimits';

/** Throws an `OverLimitError` for a text that no row of a sync has room for. */
export function demandShortTexts(values: unknown[]): void {
  for (const text of values) {
    if (typeof text === 'string' && text.length > syncLimits.TEXT_LENGTH) throw new OverLimitError('text', text.length, text);
  }
}

/** Rejects with an `OverLimitError` when the learner's own cards would take too much together with these new ones. */
export async function demandRoomForCards(cards: object[]): Promise<void> {
  const texts = Object.entries(columnsOf('user_card', contentKind())).filter(([, type]) => type === 'TEXT');
  const sizes = texts.map(([name]) => `ifnull(length(CAST("${name}" AS BLOB)), 0)`);
  const stored = await DBSQL.select<{ bytes: number }>(
    `SELECT total(${syncLimits.OWN_CARD_BYTES} + ${sizes.join(' + ')}) AS bytes FROM user_card`,
  );
  const added = cards.length * syncLimits.OWN_CARD_BYTES + new TextEncoder().encode(JSON.stringify(cards)).length;
  const bytes = stored[0]!.bytes + added;
  if (bytes > syncLimits.OWN_CARDS_BYTES) throw new OverLimitError('ownCards', bytes);
}
