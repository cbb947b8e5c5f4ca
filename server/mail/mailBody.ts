import { html } from 'hono/html';
import { colours } from '../base/colours';
import type { Mail } from './Mail';

const { page, surface, text, quiet, accent } = colours;

export const mailText = ({ paragraphs, link, note }: Mail): string => [...paragraphs, link, note, 'KavaTrilo'].filter(Boolean).join('\n\n');

const button = ({ link, button }: Mail) => html`
  <p style="margin:24px 0 8px">
    <a href="${link}" style="display:inline-block;padding:13px 24px;border-radius:24px;background:${accent};color:${surface};font-weight:600;text-decoration:none">${button}</a>
  </p>`;

/** Mail programs know only the styles that stand in the elements. */
export const mailHtml = (mail: Mail): string =>
  `${html`<!doctype html>
<html lang="${mail.language}">
  <head><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1"></head>
  <body style="margin:0;padding:24px 16px;background:${page};color:${text};font:16px/1.45 -apple-system,Roboto,Arial,sans-serif">
    <div style="max-width:520px;margin:0 auto">
      <p style="margin:0 24px 16px;color:${accent};font-size:20px;font-weight:700">KavaTrilo</p>
      <div style="padding:24px;border-radius:24px 24px 24px 5px;background:${surface}">
        <h1 style="margin:0;font-size:22px">${mail.subject}</h1>
        ${mail.paragraphs.map((paragraph) => html`<p style="margin:12px 0 0">${paragraph}</p>`)}
        ${mail.link && button(mail)}
      </div>
      <p style="margin:16px 24px;color:${quiet};font-size:14px">${mail.note}</p>
    </div>
  </body>
</html>`}`;
