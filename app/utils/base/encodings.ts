import { random } from '../../platform/random';

const LETTERS_AND_DIGITS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789';

/** The last character is the padding. */
export const base64Alphabet = `${LETTERS_AND_DIGITS}+/=`;

/** The bytes of the text in UTF-8, one character a byte, each line end as a single line feed. */
export function utf8_encode(text: string): string {
  const bytes = new TextEncoder().encode(text.replaceAll('\r\n', '\n'));
  return Array.from(bytes, (byte) => String.fromCharCode(byte)).join('');
}

export const encodeBase64 = (text: string): string => btoa(utf8_encode(text));

// These two go by 16-bit units, as the identifiers that were made with them have to stay the same.
export const reverseString = (text: string): string => text.split('').reverse().join('');
/** "979899" for "abc". */
export const getCharCodeFromString = (text: string): string => text.replace(/./gs, (unit) => String(unit.charCodeAt(0)));

/** Tells installations apart. It can be guessed, so it is no secret. */
export const getUuid = (count: number): string =>
  Array.from({ length: count }, () => LETTERS_AND_DIGITS[Math.floor(random.next() * LETTERS_AND_DIGITS.length)]).join('');
