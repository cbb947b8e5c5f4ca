import type en from '../../course/strings/en.json';

/** Every text of the interface, by name. A course may lack some of them. */
export type StringKey = keyof typeof en;
export type StringTable = Partial<Record<string, string>> & Record<StringKey, string>;

/**
 * The string table of the loaded interface language. It stays one object: `Localization` fills it anew
 * with each language, so a template always draws what is loaded now.
 */
export const STR = {} as StringTable;
