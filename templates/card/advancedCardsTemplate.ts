import { html, noChange, nothing } from 'lit-html';
import { keyed } from 'lit-html/directives/keyed.js';
import { repeat } from 'lit-html/directives/repeat.js';
import { Device } from '../../app/utils/device/Device';
import { fillText, STR } from '../../app/utils/localization/STR';
import type { AdvancedFlashCardsView, CardRow } from '../../app/views/card/AdvancedFlashCardsView';
import { learnedLanguage } from '../commons/learnedLanguage';
import { categoryOptions, categorySelectionTemplate } from './categorySelectionTemplate';
import { failureLine, fieldLabels, submitting } from './formParts';

/** The browser's own field speaks the browser's language, so it lies unseen over ours. */
function fileChooser(view: AdvancedFlashCardsView) {
  const choose = ({ target }: Event) => view.chooseFile((target as HTMLInputElement).files?.[0]);
  return html`
    <form class="fields csv-import" @submit=${submitting(() => view.importCsv(view.file))}>
      <label>${STR.importCSVFile}
        <span class="file-field">
          <span aria-hidden="true">${view.file?.name ?? STR.chooseFile}</span><input id="csvimport" type="file" @change=${choose} />
        </span>
      </label>
      <button class="btn btn-import-csv">${STR.importCSV}</button>
    </form>`;
}

function rows(view: AdvancedFlashCardsView) {
  const { original, translation, moreTxt, moreTxtTr } = fieldLabels();
  const lang = learnedLanguage();
  const drawRow = (row: CardRow, index: number) => {
    const mark = row === view.marked ? 'mandatory_field' : nothing;
    const title = fillText(STR.cardRowNumber, { 0: index + 1 });
    // WebKit lets no legend take a place in a grid.
    return html`<fieldset data-index=${index} aria-label=${title}><b aria-hidden="true">${title}</b
      ><textarea name="original" rows="1" lang=${lang} class=${mark} placeholder=${original} .value=${row.original}></textarea
      ><textarea name="translation" rows="1" class=${mark} placeholder=${translation} .value=${row.translation}></textarea
      ><textarea name="moreTxt" rows="1" lang=${lang} placeholder=${moreTxt} .value=${row.moreTxt || noChange}></textarea
      ><textarea name="moreTxtTr" rows="1" placeholder=${moreTxtTr} .value=${row.moreTxtTr || noChange}></textarea
      ><select name="category" aria-label=${STR.CategoryTitle}>${categoryOptions(view.categories, row.category)}</select></fieldset>`;
  };
  // Only its own fields change the texts of a row. Other texts come as another row, which gets new fields.
  return repeat(view.rows, (row) => row, drawRow);
}

/** One listener serves all rows. */
const onInput = (view: AdvancedFlashCardsView) => (event: Event) => {
  const field = event.target as HTMLTextAreaElement | HTMLSelectElement;
  view.change(Number(field.parentElement!.dataset.index), field.name as keyof CardRow, field.value);
};

const form = (view: AdvancedFlashCardsView) => html`
  <div class="screen card-form">
    ${Device.isWeb ? fileChooser(view) : nothing}
    ${categorySelectionTemplate(view.categories, view.category)}
    <div class="added-fields" @input=${onInput(view)}>${rows(view)}</div>
    <div class="actions">
      ${failureLine(view.saving)}
      <button class="btn icon btn-add" aria-label=${STR.addCardRow} title=${STR.addCardRow} @click=${() => view.addNewFields()}></button>
      <button class="btn icon btn-remove" aria-label=${STR.removeCardRow} title=${STR.removeCardRow} ?disabled=${view.rows.length === 1}
        @click=${() => view.removeFields()}></button>
      <button class="btn btn-main btn-save" @click=${() => view.saveFlashCards()}>${STR.Save}</button>
    </div>
  </div>`;

/** Each visit has fields of its own: the file of the last one is not chosen any more. */
export const advancedCardsTemplate = (view: AdvancedFlashCardsView) => html`${keyed(view, form(view))}`;
