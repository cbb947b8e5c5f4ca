const names = 'b|br|code|del|div|em|i|ins|li|mark|ol|p|pre|q|rp|rt|ruby|s|small|span|strong|sub|sup|table|tbody|td|th|thead|tr|u|ul';
const attributes = `(?:\\s+[\\w-]+=(?:"[^"<]*"|'[^'<]*'|[^\\s"'<>]+))*`;
const FORMATTING_OR_SIGN = new RegExp(`<(/?(?:${names}))(${attributes})\\s*/?>|<|&(?!#?\\w+;)`, 'gi');
/** Of a note on a word, such as its gender. The only attribute that stays. */
const NOTE = /^\s+class=(["'])indication\1$/;

/** By their numbers, since `cleanCard` makes blanks of the characters that have a name. */
export const SMALLER_SIGN = '&#60;';
export const AND_SIGN = '&#38;';

/**
 * The markup of a text that a learner wrote: whole formatting tags stay, and every other "<" is a sign like any other. So is an "&":
 * browsers take the "&para" of "por&para" for "¶". Nothing in it can be taken for a part of the app, be used, or load a file.
 */
export const learnersHtml = (text: string): string =>
  text.replace(FORMATTING_OR_SIGN, (found, tag?: string, given = '') => {
    if (tag) return `<${tag}${NOTE.test(given) ? given : ''}>`;
    return found === '&' ? AND_SIGN : SMALLER_SIGN;
  });
