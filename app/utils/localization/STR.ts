import type en from '../../../course/strings/en.json';

/** Every text of the interface, by name. A course may lack some of them. */
export type StringKey = keyof typeof en;
export type StringTable = Partial<Record<string, string>> & Record<StringKey, string>;

/**
 * The string table of the loaded interface language. It stays one object: `Localization` fills it anew
 * with each language, so a template always draws what is loaded now.
 */
export const STR = {} as StringTable;

/** Nothing of the old table stays: a text that the new one lacks must not show in the old language. */
export function replaceStrings(table: object): void {
  for (const key of Object.keys(STR)) delete STR[key];
  Object.assign(STR, table);
}

/** Puts values where the text has their names in braces: `{lngName}`, `{0}` or `{{0}}`. Unknown names stay. */
export const fillText = (text: string, values: Record<string, string | number>): string =>
  text.replace(/\{{1,2}(\w+)\}{1,2}/g, (placeholder, name) => String(values[name] ?? placeholder));
