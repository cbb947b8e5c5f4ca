import { html } from 'lit-html';

type List = {
  /** Class of the list. */
  name: string;
  /** Begins the ids of its entries. */
  idPrefix: string;
  choices: { name: string; label?: string }[];
  chosen?: string;
  onChoose: (code: string) => void;
};

/** Buttons and no radios: a choice takes a while, and an arrow key would make one at each step. */
export const languageListTemplate = ({ name: list, idPrefix, choices, chosen, onChoose }: List) => html`
  <ul class="wizard-choices ${list}">
    ${choices.map(
      ({ name, label }) => html`
        <li id="${idPrefix}-${name}-choice" class=${name === chosen ? 'selected-list' : 'not-selected-list'} data-lang=${name}>
          <button aria-pressed=${name === chosen} @click=${() => onChoose(name)}><span class="language-flag" aria-hidden="true">${name}</span><span class="language-name">${label}</span></button>
          <div class="list-checkmark-right ${name === chosen ? 'is-selected' : ''}"></div>
        </li>`,
    )}
  </ul>`;
