import type { SqlValue } from '../../../platform/sql/SqlEngine';
import { columnsOf } from '../schema';
import type { ContentKind } from './contentKind';

/** An entry of a content file. Its texts are named by language code, and its numbers are texts. */
export type ContentEntry = Record<string, unknown>;

/** Where the value of a column stands, if not under the column's own name. */
type Sources = Record<string, string>;

/** Answers the function that turns an entry into its values, in the order of the table's columns. */
export function rowMaker(table: 'card' | 'category', kind: ContentKind): (entry: ContentEntry) => SqlValue[] {
  const names = Object.keys(columnsOf(table, kind));
  const sourcesOf = table === 'card' ? cardSources(kind) : categorySources(kind);
  return (entry) => {
    const sources = sourcesOf(entry);
    return names.map((name) => stored(entry[sources[name] ?? name] ?? entry[name] ?? (shown.has(name) ? '' : null)));
  };
}

/** On screen, a missing text is an empty one. */
const shown = new Set(['original', 'translation', 'name']);

const stored = (value: unknown): SqlValue => (value && typeof value === 'object' ? JSON.stringify(value) : (value as SqlValue));

function cardSources({ learned, translation, monolingual }: ContentKind): (card: ContentEntry) => Sources {
  const front = { original: learned, txt_original: `txt_${learned}` };
  const transcriptions = { trans_original: `trans_${learned}`, trans_txt_original: `trans_txt_${learned}` };
  const byLanguage = { ...front, ...transcriptions, translation, txt_translation: `txt_${translation}` };
  const byDefinition = { ...front, ...transcriptions, translation: `${learned}_def` };
  // A second form of entry names its texts as the card record does.
  const asRecord = { ...transcriptions, txt_original: 'moreTxt', txt_translation: 'moreTxtTr' };
  return (card) => {
    if (monolingual && card.typeCard === 'MONO') return byDefinition;
    return 'original' in card ? asRecord : byLanguage;
  };
}

function categorySources({ translation }: ContentKind): () => Sources {
  const sources = { name: `name_${translation}`, description: `txt_${translation}` };
  return () => sources;
}
