import { html } from 'hono/html';
import { type HelpTexts, helpTexts } from './helpTexts';

/** Fits the server's limit in any script. */
const MAX_MESSAGE_LENGTH = 5000;

const header = (texts: HelpTexts) => html`
  <header><i class="face"></i><h1>${texts.title}</h1><a id="close" class="btn-flat" href="closeFaq">${texts.close}</a></header>`;

const answers = (texts: HelpTexts) => html`
  <section>
    <h2>${texts.questions}</h2>
    ${texts.entries.map(
      ({ id, question, answer }) =>
        html`<details id="entry-${id}"><summary>${question}</summary>${answer.map((part) => html`<p>${part}</p>`)}</details>`,
    )}
  </section>`;

const contact = (texts: HelpTexts) => html`
  <section id="entry-contactForm">
    <h2>${texts.contact}</h2>
    <form class="fields">
      <label>${texts.email}<input name="email" type="email" autocomplete="email" maxlength="254" required></label>
      <label>${texts.message}<textarea name="message" rows="6" maxlength="${MAX_MESSAGE_LENGTH}" required></textarea></label>
      <details id="record"><summary>${texts.record}</summary><pre></pre></details>
      <p id="failed" role="alert" hidden>${texts.failed}</p>
      <p id="tooMany" role="alert" hidden>${texts.tooMany}</p>
      <button class="btn btn-main">${texts.send}</button>
    </form>
    ${said('sent', texts.sent)}
  </section>`;

const said = (id: string, text: string) => html`
  <div id="${id}" class="message" tabindex="-1" hidden>
    <div class="message-teacher is-glad"></div><p class="message-content">${text}</p>
  </div>`;

/** The language stands behind the "#", which no server gets: the page holds all of them, and its script shows one. */
export const helpPage = html`<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8">
    <meta name="viewport" content="width=device-width, initial-scale=1">
    <title>KavaTrilo</title>
    <link rel="icon" href="data:,">
    <link rel="stylesheet" href="help.css">
    <script type="module" src="help.js"></script>
  </head>
  <body>
    ${Object.entries(helpTexts).map(
      ([language, texts]) =>
        html`<template id="in-${language}">${header(texts)}<main>${answers(texts)}${contact(texts)}</main>${said('closed', texts.closed)}</template>`,
    )}
  </body>
</html>`;
