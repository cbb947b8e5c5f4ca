import { isPage } from '../base/isPage';
import { Logger } from '../base/Logger';

const LIMIT_MS = 10_000;

/** The text of a small file that says what is published. Nothing when it does not come: the learner has not asked for it. */
export async function fetchMarker(address: string): Promise<string | undefined> {
  try {
    const response = await fetch(address, { cache: 'no-store', signal: AbortSignal.timeout(LIMIT_MS) });
    if (!response.ok || response.status === 204) return undefined;
    const text = await response.text();
    return isPage(text) ? undefined : text;
  } catch (error) {
    Logger.debug(`${address} cannot be fetched: ${error}`);
  }
}

/** A date or a version as a number, NaN for anything else. Versions are decimals: 10.9 is above 10.10. */
export const toNumber = (value: unknown): number => (/^\s*\d+(\.\d+)?\s*$/.test(String(value)) ? Number(value) : Number.NaN);
