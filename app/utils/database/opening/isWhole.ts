import { columnsOf } from '../schema';
import type { ContentKind } from './contentKind';
import { rowMaker } from './contentRows';
import type { Content } from './contentStatements';

/**
 * Whether a file can be the course. An empty one cannot, nor can that of another course or interface language, which leaves
 * one side of every card without a text. Single texts may be missing.
 */
export function isWhole({ cards, categories }: Partial<Content>, kind: ContentKind): boolean {
  if (!Array.isArray(cards) || !Array.isArray(categories) || categories.length === 0) return false;
  const names = Object.keys(columnsOf('card', kind));
  const [front, back] = [names.indexOf('original'), names.indexOf('translation')] as const;
  const valuesOf = rowMaker('card', kind);
  return cards.some((card) => {
    const values = valuesOf(card);
    return values[front] && values[back];
  });
}
