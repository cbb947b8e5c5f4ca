/** A request holds rows, which hold columns: `{"rows":[{"row":{}}]}`. */
const DEEPEST = 4;
/** Of records and lists. The app sends fewer than 20,000 at a time. */
const MOST = 60_000;

const [QUOTE, BACKSLASH] = Buffer.from('"\\');
const OPENING = new Set(Buffer.from('{['));
const CLOSING = new Set(Buffer.from('}]'));

/**
 * The value of a JSON text. Null when it is none, and when it holds more records than a sync or deeper ones: the parser takes seconds
 * for some texts, and for others forty times their length.
 */
export function parseShallow(json: Buffer): unknown {
  try {
    return isShallow(json) ? JSON.parse(json.toString()) : null;
  } catch {
    return null;
  }
}

function isShallow(json: Buffer): boolean {
  let [depth, count, isText] = [0, 0, false];
  for (let i = 0; i < json.length && depth <= DEEPEST && count <= MOST; i++) {
    const sign = json[i]!;
    if (sign === QUOTE) isText = !isText;
    else if (isText) i += Number(sign === BACKSLASH);
    else if (OPENING.has(sign)) [depth, count] = [depth + 1, count + 1];
    else if (CLOSING.has(sign)) depth--;
  }
  return depth <= DEEPEST && count <= MOST;
}
