import { removeHtml } from '../base/page';

/** What a voice reads of a card's text: no markup, no notes in brackets and no angle brackets. The first dash and the first arrow go too. */
export const cleanTextForTTS = (html: string): string =>
  removeHtml(html)
    .replace(/\([^)]*\)/g, ' ')
    .replace(/\[[^\]]*\]/g, ' ')
    .replace(/<([^<>]*)>?/g, ' $1 ')
    .replace(FIRST_DASH, '$1')
    .replace('>', '')
    .replace(/\s+/g, ' ')
    .trim();

/** A hyphen between two letters is part of a word. */
const FIRST_DASH = /(^|\P{L})-|-(?!\p{L})/u;
