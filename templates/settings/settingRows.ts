import { html, nothing, type TemplateResult } from 'lit-html';
import { live } from 'lit-html/directives/live.js';

/** What a row says. `name` is the class of its control. */
export type Row = { name: string; title: string | TemplateResult; description?: string | TemplateResult };

/** What a control shows, and who takes its changes. */
export type Bound<Value> = { value: Value; onChange(value: Value): unknown };

export type Option = { value: string | number; label?: string };

const control = (event: Event) => event.target as HTMLInputElement;

export const numbers = (from: number, to: number): Option[] => Array.from({ length: to - from + 1 }, (_, at) => ({ value: from + at }));

const texts = ({ title, description }: Omit<Row, 'name'>) =>
  html`<div><h3>${title}</h3>${description ? html`<p>${description}</p>` : nothing}</div>`;

export const group = (title: string | undefined, ...rows: unknown[]) => html`
  ${title ? html`<h2>${title}</h2>` : nothing}
  <ul class="content-list">${rows}</ul>`;

// `live`: a control that the learner has moved shows the stored value again when its change did not hold.

export const switchRow = (row: Row, { value, onChange }: Bound<boolean>) => html`
  <li>
    <label class="setting">
      ${texts(row)}
      <input type="checkbox" role="switch" class="switch ${row.name}" id=${row.name} name=${row.name}
        .checked=${live(value)} @change=${(event: Event) => onChange(control(event).checked)}>
    </label>
  </li>`;

/** `valueText` is what a screen reader says in place of the number. */
export const rangeRow = (row: Row & { min: number; max: number; valueText?: string }, { value, onChange }: Bound<number>) => html`
  <li>
    <label class="setting">
      ${texts(row)}
      <input type="range" class=${row.name} min=${row.min} max=${row.max} aria-valuetext=${row.valueText ?? nothing}
        .value=${live(`${value}`)} @input=${(event: Event) => onChange(control(event).valueAsNumber)}>
    </label>
  </li>`;

export const selectRow = (row: Row, options: Option[], { value: chosen, onChange }: Bound<string>) => html`
  <li>
    <label class="setting">
      ${texts(row)}
      <select class=${row.name} name=${row.name} @change=${(event: Event) => onChange(control(event).value)}>
        ${options.map(({ value, label }) => html`<option value=${value} .selected=${live(`${value}` === chosen)}>${label ?? value}</option>`)}
      </select>
    </label>
  </li>`;

/** For buttons and links, which have names of their own. They go below the texts where there is no room beside them. */
export const actionRow = (row: Omit<Row, 'name'>, ...controls: TemplateResult[]) => html`
  <li><div class="setting has-actions ${typeof row.description === 'string' ? 'is-wordy' : ''}">${texts(row)}<div class="pair">${controls}</div></div></li>`;
