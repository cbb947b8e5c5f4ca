import { columnsOf, USER_ID_DELIMITER } from '../schema';
import type { ContentKind } from './contentKind';

/** What a learner's copy of a card decides, besides its texts. The rest stays as the course has it. */
const edited = ['typeCard', 'usage', 'genre', 'image', 'licence', 'sound', 'tags', 'category', 'level'];
const kept = ['card_stat_id', 'flags', 'row', 'phon', 'pack_id'];

/** Lays the learner's cards over those of the course, as far as they have a text in the interface language. */
export function copyUserCards(kind: ContentKind): string {
  const { original, example, translation, translatedExample } = textColumns(kind);
  const values = {
    id: 'own.id',
    linked_card: 'own.id',
    original: `coalesce(own.${original}, card.original, '')`,
    txt_original: `own.${example}`,
    translation: `own.${translation}`,
    txt_translation: `own.${translatedExample}`,
    // A transcription belongs to its text.
    trans_original: `CASE WHEN own.${original} = card.original THEN card.trans_original END`,
    trans_txt_original: `CASE WHEN own.${example} = card.txt_original THEN card.trans_txt_original END`,
    // Without one, the objective "speak" would find the card in no level.
    lvlSpeak: `CASE WHEN own.id > ${USER_ID_DELIMITER} THEN own.level ELSE card.lvlSpeak END`,
    ...Object.fromEntries(edited.map((name) => [name, `own.${name}`])),
    ...Object.fromEntries(kept.filter((name) => name in columnsOf('card', kind)).map((name) => [name, `card.${name}`])),
  };
  return `INSERT OR REPLACE INTO card (${Object.keys(values)})
    SELECT ${Object.values(values)} FROM user_card AS own LEFT JOIN card ON card.id = own.id WHERE own.${translation} IS NOT NULL`;
}

const sides = ({ monolingual, learned, translation }: ContentKind): [string, string] =>
  monolingual ? ['original', 'translation'] : [learned, translation];

/** Whether the learner can have cards in the languages of a course: the table is synced, and its columns are fixed. */
export const hasUserCards = (kind: ContentKind): boolean => sides(kind).every((side) => `txt_${side}` in columnsOf('user_card', kind));

/** The columns of `user_card` for the texts of a card and its examples. */
export function textColumns(kind: ContentKind) {
  // The codes come from the course's record, and become part of statements.
  if (!hasUserCards(kind)) throw new Error('The table of own cards has no columns for the languages of this course');
  const [front, back] = sides(kind);
  return { original: front, example: `txt_${front}`, translation: back, translatedExample: `txt_${back}` };
}

/** Every card that has a progress row points to it. */
export const LINK_PROGRESS = 'UPDATE card SET card_stat_id = id WHERE card_stat_id IS NOT id AND id IN (SELECT card_id FROM card_stat)';
