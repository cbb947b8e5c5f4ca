/** Versions are kept as text, since "11.20" is part of addresses. Neither "no-sounds" nor "11.17-lite" is one. */
export const isVersion = (text: string | undefined): text is string => /^\d+(\.\d+)?$/.test(text ?? '');

/** They compare as decimal numbers: 11.2 is above 11.17. */
export const isAbove = (one: string | number, other: string | number): boolean => Number(one) > Number(other);
