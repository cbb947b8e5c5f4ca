const names = 'b|br|code|del|div|em|i|ins|li|mark|ol|p|pre|q|rp|rt|ruby|s|small|span|strong|sub|sup|table|tbody|td|th|thead|tr|u|ul';
const attributes = `(?:\\s+[\\w-]+=(?:"[^"<]*"|'[^'<]*'|[^\\s"'<>]+))*`;
const FORMATTING_OR_SIGN = new RegExp(`<(/?(?:${names}))(${attributes})\\s*/?>|<`, 'gi');
/** Of a note on a word, such as its gender. The only attribute that stays. */
const NOTE = /^\s+class=(["'])indication\1$/;

/** By its number, since `cleanCard` makes blanks of the characters that have a name. */
export const SMALLER_SIGN = '&#60;';

/**
 * The markup of a text that a learner wrote: whole formatting tags stay, and every other "<" is a sign like any other. Nothing in it
 * can be taken for a part of the app, be used, or load a file.
 */
export const learnersHtml = (text: string): string =>
  text.replace(FORMATTING_OR_SIGN, (_, tag?: string, given = '') => (tag ? `<${tag}${NOTE.test(given) ? given : ''}>` : SMALLER_SIGN));
