import { html } from 'hono/html';
import { MIN_PASSWORD_LENGTH } from '../accounts/isAllowedPassword';
import type { Language } from '../base/languages';
import { publicUrl } from '../base/publicUrl';
import { linkTexts } from './linkTexts';
import type { Purpose } from './linkTokens';

export type Link = { purpose: Purpose; language: Language; token: string };

const page = ({ purpose, language }: Link, content: unknown) => html`<!doctype html>
<html lang="${language}">
  <head>
    <meta charset="utf-8">
    <meta name="viewport" content="width=device-width, initial-scale=1">
    <title>${linkTexts[language][purpose].title} · KavaTrilo</title>
    <link rel="icon" href="data:,">
    <link rel="stylesheet" href="site.css">
  </head>
  <body>
    <header><h1>${linkTexts[language][purpose].title}</h1><b class="brand">KavaTrilo</b></header>
    <main class="link-page">${content}</main>
  </body>
</html>`;

const said = (text: string, mood = '') =>
  html`<div class="message"><div class="message-teacher ${mood}"></div><p class="message-content">${text}</p></div>`;

const passwordField = (texts: typeof linkTexts.en, isRefused: boolean) => html`
  <label>${texts.password}
    <input name="password" type="password" autocomplete="new-password" minlength="${MIN_PASSWORD_LENGTH}" aria-describedby="rule" required autofocus>
  </label>
  ${isRefused ? html`<p id="rule" role="alert">${texts.badPassword}</p>` : html`<p id="rule">${texts.passwordRule}</p>`}`;

/** The address is a field, so that a password manager knows whose password it is. */
export function askingPage(link: Link, address: string, isRefused = false) {
  const { purpose, language, token } = link;
  const texts = linkTexts[language];
  return page(
    link,
    html`${said(texts[purpose].ask)}
      <form class="fields" method="post" action="${purpose}">
        <input type="hidden" name="token" value="${token}">
        <input type="hidden" name="language" value="${language}">
        <label>${texts.email}<input type="email" autocomplete="username" value="${address}" readonly></label>
        ${purpose === 'reset' && passwordField(texts, isRefused)}
        <button class="btn btn-main">${texts[purpose].button}</button>
      </form>`,
  );
}

export function lastPage(link: Link, end: 'done' | 'dead') {
  const texts = linkTexts[link.language];
  const message = said(texts[link.purpose][end], end === 'done' ? 'is-glad' : 'is-asleep');
  return page(link, html`${message}<a class="btn" href="${publicUrl()}">${texts.openApp}</a>`);
}
