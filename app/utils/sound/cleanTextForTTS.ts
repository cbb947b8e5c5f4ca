const plainText = (html: string) => new DOMParser().parseFromString(html, 'text/html').body.textContent;

/** What a voice reads of a card's text: no markup and no notes in brackets. The first dash and the first arrow go too. */
export const cleanTextForTTS = (html: string): string =>
  plainText(html)
    .replace(/\([^)]*\)/g, ' ')
    .replace(/\[[^\]]*\]/g, ' ')
    .replace('-', '')
    .replace('>', '')
    .replace(/\s+/g, ' ')
    .trim();
