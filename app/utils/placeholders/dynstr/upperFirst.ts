/**
 * Capitalises the first letter, "work" to "Work"; undefined and an empty text come back as they
 * are.
 */
export const upperFirst = (text: string | undefined) => text && text[0]!.toUpperCase() + text.slice(1);
