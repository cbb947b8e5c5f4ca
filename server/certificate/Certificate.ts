import { badField, type Form } from '../base/form';
import { type Language, languageOf } from '../base/languages';

const MAX_TEXT_LENGTH = 200;
/** The last moment that a date can hold. */
const MAX_FIGURE = 8.64e15;

export type Certificate = {
  name: string;
  course: string;
  language: Language;
  known: number;
  memorized: number;
  sinceMs: number;
  appSeconds: number;
  reviewSeconds: number;
  visits: number;
};

/** Rejects what no certificate can say with 422. */
export const readCertificate = (form: Form): Certificate => ({
  name: readLine(form, 'name'),
  course: readLine(form, 'original'),
  language: languageOf(form.get('translation')),
  known: readFigure(form, 'cards_known'),
  memorized: readFigure(form, 'cards_memorized'),
  sinceMs: readFigure(form, 'since'),
  appSeconds: readFigure(form, 'app_time'),
  reviewSeconds: readFigure(form, 'review_time'),
  visits: readFigure(form, 'app_usages'),
});

function readLine(form: Form, name: string): string {
  const text = form.text(name);
  const line = text.replace(/[\s\p{Cc}]+/gu, ' ').trim();
  if (!line || text.length > MAX_TEXT_LENGTH) throw badField(name);
  return line.normalize();
}

function readFigure(form: Form, name: string): number {
  const text = form.text(name);
  if (!/^\d+(\.\d+)?$/.test(text) || Number(text) > MAX_FIGURE) throw badField(name);
  return Math.round(Number(text));
}
