import type { Language } from '../base/languages';

/** All texts are plain. */
export type Mail = {
  language: Language;
  subject: string;
  paragraphs: string[];
  /** The caption of `link`. */
  button?: string;
  link?: string;
  /** In small letters at the end: why the mail came, what to do if it came unasked. */
  note: string;
  attachment?: { filename: string; content: Buffer };
};
