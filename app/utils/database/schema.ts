/** Ids up to here belong to the course, ids above it to what the learner created. */
export const USER_ID_DELIMITER = 90000000;

/** What of a course decides the columns of its tables. */
export type TableKind = {
  /** Explained in the learned language itself, without a translation. */
  monolingual: boolean;
  hasPronunciation: boolean;
};

type Columns = Record<string, string>;

const rowId = 'INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT';
const decimal = 'NUMERIC(10, 2) NOT NULL';
const count = 'INTEGER NOT NULL';
const texts = (names: string[]): Columns => Object.fromEntries(names.map((name) => [name, 'TEXT']));

/** A learner's card has a text and an example for each language, so that it shows in the one in which it was written. */
const languageTexts = ['en', 'es', 'fr', 'it', 'de', 'esperanto', 'pt', 'ru', 'cn', 'jp', 'ko', 'ar'].flatMap((code) => [
  code,
  `txt_${code}`,
]);
const monolingualTexts = ['original', 'txt_original', 'translation', 'txt_translation'];

/** Every column that a table can have, with its declared type, in the order of the table. */
const columns = {
  card: {
    id: rowId,
    card_stat_id: 'INTEGER',
    ...texts(['original', 'txt_original', 'translation', 'txt_translation', 'trans_original', 'trans_txt_original']),
    ...texts(['typeCard', 'usage', 'flags', 'genre', 'image', 'licence', 'sound', 'linked_card', 'tags', 'category']),
    level: 'INTEGER',
    row: 'INTEGER',
    phon: 'TEXT',
    pack_id: 'TEXT',
    lvlSpeak: 'INTEGER',
  },
  category: {
    id: 'TEXT NOT NULL PRIMARY KEY',
    ...texts(['name', 'description', 'type', 'father_cat_id', 'image']),
    priority: 'INTEGER',
    child_count: 'INTEGER',
  },
  card_stat: {
    card_id: 'INTEGER NOT NULL PRIMARY KEY',
    firstViewTime: decimal,
    previousInterval: decimal,
    interval: decimal,
    previousDue: decimal,
    due: decimal,
    isDue: 'BOOLEAN NOT NULL',
    previousEFactor: decimal,
    eFactor: decimal,
    reponseNb: count,
    successiveRep: count,
    thinkingDuration: decimal,
    totalDuration: decimal,
    averageDuration: decimal,
    nbOK: count,
    nbKO: count,
    tState: count,
    favourite: 'BOOLEAN',
  },
  stat: { id: rowId, date: 'NUMERIC(10, 2)', name: 'TEXT NOT NULL', value: 'TEXT' },
  variable: { name: 'TEXT NOT NULL PRIMARY KEY', type: 'TEXT', value: 'TEXT NOT NULL' },
  user_variable: { name: 'TEXT NOT NULL PRIMARY KEY', type: 'TEXT', value: 'TEXT NOT NULL', last_modified_date: 'NUMERIC NOT NULL' },
  user_card: {
    id: rowId,
    card_stat_id: 'INTEGER',
    ...texts([...monolingualTexts, ...languageTexts]),
    ...texts(['typeCard', 'usage', 'genre', 'image', 'licence', 'sound', 'linked_card', 'tags', 'category']),
    level: 'INTEGER',
  },
  user_category: { id: rowId, name: 'TEXT', father_cat_id: 'TEXT', priority: 'INTEGER' },
} satisfies Record<string, Columns>;

export type TableName = keyof typeof columns;

/** What the learner did, each table with its key: stored, synced, and never dropped. */
export const USER_TABLES = {
  user_card: 'id',
  user_category: 'id',
  variable: 'name',
  user_variable: 'name',
  stat: 'id',
  card_stat: 'card_id',
} as const satisfies Partial<Record<TableName, string>>;

/** The columns that a table has in courses of this kind, or can have at all, each with its declared type. */
export function columnsOf(table: TableName, kind?: TableKind): Readonly<Columns> {
  if (!kind) return columns[table];
  const absent = absentColumns(table, kind);
  return Object.fromEntries(Object.entries<string>(columns[table]).filter(([name]) => !absent.includes(name)));
}

function absentColumns(table: TableName, { monolingual, hasPronunciation }: TableKind): string[] {
  if (table === 'card' && !hasPronunciation) return ['phon'];
  if (table === 'user_card') return monolingual ? languageTexts : monolingualTexts;
  return [];
}

export function createTable(table: TableName, kind: TableKind): string {
  // Databases keep this text, and progress was always defined with quoted names.
  const quote = (name: string) => (table === 'card_stat' && name !== 'card_id' ? `"${name}"` : name);
  const definitions = Object.entries(columnsOf(table, kind)).map(([name, type]) => `${quote(name)} ${type}`);
  return `CREATE TABLE IF NOT EXISTS ${quote(table)} (${definitions.join(', ')})`;
}

export const CREATE_PROGRESS_INDEX = 'CREATE INDEX IF NOT EXISTS index_card_selectToReview ON card_stat (card_id, tState, due)';

export const CREATE_CONTENT_INDEXES = [
  'CREATE INDEX IF NOT EXISTS index_card_toLearn ON card (card_stat_id)',
  'CREATE INDEX IF NOT EXISTS index_cardcategory ON card (category, level)',
  'CREATE INDEX IF NOT EXISTS index_tags ON card (tags)',
  'CREATE INDEX IF NOT EXISTS index_category ON category (father_cat_id, priority)',
];

export const DROP_CONTENT = ['DROP TABLE IF EXISTS card', 'DROP TABLE IF EXISTS category', 'DROP VIEW IF EXISTS unified_category_view'];

/** Categories of the course and of the learner in one list. */
export const CREATE_CATEGORY_VIEW = `CREATE VIEW IF NOT EXISTS unified_category_view AS
  SELECT CAST(${USER_ID_DELIMITER} + id AS TEXT) AS id, name, '' AS description, '' AS type, father_cat_id, '' AS image, priority,
    0 AS child_count, 1 AS is_user_cat FROM user_category
  UNION
  SELECT id, name, description, type, father_cat_id, image, priority, child_count, 0 AS is_user_cat FROM category`;
