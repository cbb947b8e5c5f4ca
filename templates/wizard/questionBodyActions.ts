/*
 * Lays out a question, a body made from an HTML string and a row of buttons, which is left out
 * when there are no actions. Taps in the body go to onTap; those on the buttons do not.
 */
import { html, nothing, type TemplateResult } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import type { NextAction } from '../../app/utils/learning/Session';

type Question = { question: TemplateResult; bodyHtml: string; actions: NextAction[]; onTap: (tap: Event) => void };

/**
 * The wrapper keeps the click event from reaching fn as an argument.
 */
const action = ({ caption, fn }: NextAction) => html`<button class="btn btn-main custom-action" @click=${() => fn()}>${caption}</button>`;

/** One question outside the wizard, as it looks inside it. */
export const questionBodyActions = ({ question, bodyHtml, actions, onTap }: Question) => html`
  <div class="screen">
    <div class="wizard-content">
      <div class="question">${question}</div>
      <div class="body" @click=${onTap}>${markup(bodyHtml)}</div>
    </div>
    ${actions.length ? html`<div class="actions">${actions.map(action)}</div>` : nothing}
  </div>`;
