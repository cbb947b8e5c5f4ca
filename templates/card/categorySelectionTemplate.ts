import { html, nothing } from 'lit-html';
import { live } from 'lit-html/directives/live.js';
import { STR } from '../../app/utils/localization/STR';
import type { CategoryChoice } from '../../app/views/card/CategoryChoice';
import { failureLine, submitting, valueOfField } from './formParts';

export const categoryOptions = ({ options }: CategoryChoice, chosenId: string) =>
  options.map(({ id, name }) => html`<option value=${id} .selected=${live(id === chosenId)}>${name}</option>`);

const blockOf = ({ target }: Event) => (target as Element).closest('.category-selection')!;

/** The focus goes to the field when it comes, and to the chooser when it leaves. */
const moveFocus = (block: Element) => (block.querySelector('input') ?? block.querySelector('select'))?.focus();

function newCategoryField(choice: CategoryChoice) {
  const save = (event: Event) => {
    const block = blockOf(event);
    submitting(() => choice.addNewCategory().then(() => moveFocus(block)))(event);
  };
  return html`
    <form class="new-category" @submit=${save}>
      <input aria-label=${STR.categoryNameField} placeholder=${STR.CategoryTitle} autocorrect="off" autocapitalize="off"
        .value=${live(choice.newName)} @input=${(event: Event) => (choice.newName = valueOfField(event))} />
      <button class="btn btn-save-category">${STR.Save}</button>
    </form>
    ${failureLine(choice.saving)}`;
}

export function categorySelectionTemplate(choice: CategoryChoice, chosenId: string) {
  const toggle = (tap: Event) => {
    choice.showHideCategoryField();
    if (choice.isAdding) moveFocus(blockOf(tap));
  };
  return html`
    <div class="fields category-selection">
      <label>${STR.CategoryTitle}
        <select class="catSel" @change=${(event: Event) => choice.choose(valueOfField(event))}>${categoryOptions(choice, chosenId)}</select>
      </label>
      <button class="btn-flat icon btn-add-category" aria-expanded=${choice.isAdding} @click=${toggle}>${STR.AddNewCategory}</button>
      ${choice.isAdding ? newCategoryField(choice) : nothing}
    </div>`;
}
