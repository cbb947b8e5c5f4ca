import { html } from 'lit-html';

// What a dialog can offer as its `content`. Each tells its caller what is chosen, at every change.

export type Choice = {
  name: string;
  label: string;
  /** No choice, but the heading of those that follow it. */
  isOptGroup?: boolean;
};

type List = {
  id: string;
  /** Names the list for a screen reader. */
  label: string;
  choices: Choice[];
  chosen?: string;
  onChoose: (name: string) => void;
};

const field = (event: Event) => event.target as HTMLInputElement;

function inGroups(choices: Choice[]) {
  const groups: { heading?: string; choices: Choice[] }[] = [{ choices: [] }];
  for (const choice of choices) {
    if (choice.isOptGroup) groups.push({ heading: choice.label, choices: [] });
    else groups.at(-1)!.choices.push(choice);
  }
  return groups;
}

export function dropDownTemplate({ id, label, choices, chosen, onChoose }: List) {
  const option = (choice: Choice) => html`<option value=${choice.name} ?selected=${choice.name === chosen}>${choice.label}</option>`;
  const groups = inGroups(choices).map(({ heading, choices }) =>
    heading ? html`<optgroup label=${heading}>${choices.map(option)}</optgroup>` : choices.map(option),
  );
  return html`<select id=${id} aria-label=${label} @change=${(event: Event) => onChoose(field(event).value)}>${groups}</select>`;
}

export function radioListTemplate({ id, label, choices, chosen, onChoose }: List) {
  const radio = (choice: Choice) =>
    html`<label class="choice"><input type="radio" name=${id} value=${choice.name} ?checked=${choice.name === chosen} />${choice.label}</label>`;
  return html`
    <div id=${id} class="choose-options-list" role="radiogroup" aria-label=${label} @change=${(event: Event) => onChoose(field(event).value)}>
      ${choices.map(radio)}
    </div>`;
}

export const tickBoxTemplate = (label: string, isTicked: boolean, onTick: (isTicked: boolean) => void) =>
  html`<label class="choice"><input type="checkbox" ?checked=${isTicked} @change=${(event: Event) => onTick(field(event).checked)} />${label}</label>`;
