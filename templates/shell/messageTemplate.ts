import { html, type TemplateResult } from 'lit-html';

export type Mood = 'awake' | 'glad' | 'busy' | 'asleep';

/** What the app says when a screen has nothing else to say: a greeting, an empty list, a failure. `answer` is the learner's next step. */
export const messageTemplate = (said: TemplateResult, { mood = 'awake', answer }: { mood?: Mood; answer?: TemplateResult } = {}) => html`
  <div class="message message-hero">
    <div class="message-content" role="status">${said}</div>
    <div class="message-icon message-teacher is-${mood}"></div>
    ${answer}
  </div>`;
