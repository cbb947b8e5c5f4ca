import { random } from '../../platform/random';

const LETTERS_AND_DIGITS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';

/** Base64 of the text in UTF-8, each line end as a single line feed. */
export function encodeBase64(text: string): string {
  const bytes = new TextEncoder().encode(text.replaceAll('\r\n', '\n'));
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
}

/** Tells installations apart. It can be guessed, so it is no secret. */
export const getUuid = (count: number): string =>
  Array.from({ length: count }, () => LETTERS_AND_DIGITS[Math.floor(random.next() * LETTERS_AND_DIGITS.length)]).join('');
