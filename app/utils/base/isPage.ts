/**
 * Whether a text is a web page, where the app expects a word or a figure. A phone's shell and a network that wants a login
 * first answer every address with a page of theirs, and with status 200.
 */
export const isPage = (text: string): boolean => /^\s*</.test(text);
