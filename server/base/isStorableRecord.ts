const DEEPEST = 16;

const isShallow = (value: unknown, levels: number): boolean =>
  typeof value !== 'object' || value === null || (levels > 0 && Object.values(value).every((inner) => isShallow(inner, levels - 1)));

/** Whether JSON from outside is an object that can be stored. One that is nested thousands deep parses, but cannot be written again. */
export const isStorableRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && isShallow(value, DEEPEST);
