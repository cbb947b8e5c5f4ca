const MOST_VALUES = 29;

/** A filter for `JSON.stringify` that writes the first values in full. */
function censor(root: unknown) {
  let count = 0;
  return (_key: string, value: unknown) => {
    if (count > 0 && typeof value === 'object' && value === root) return '[Circular]';
    if (count >= MOST_VALUES) return '[Unknown]';
    count++;
    return value;
  };
}

/** Any value as JSON of a bounded size. Never throws, not even for a cycle that does not pass through the root. */
export function toLogText(value: unknown): string {
  try {
    return JSON.stringify(value, censor(value)) ?? 'undefined';
  } catch {
    return '"[Unknown]"';
  }
}
