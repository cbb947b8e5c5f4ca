/** Longer than a slow network needs for a table; without a limit a silent server would hold up the start for good. */
const LIMIT_MS = 30_000;

/** Reads an object from a file beside the page. Rejects when the file is missing or holds anything else. */
export async function readJson(path: string): Promise<object> {
  const response = await fetch(path, { signal: AbortSignal.timeout(LIMIT_MS) });
  if (!response.ok) throw new Error(`${path} answered ${response.status}`);
  const json: unknown = await response.json();
  if (typeof json !== 'object' || json === null || Array.isArray(json)) throw new Error(`${path} holds no object`);
  return json;
}
