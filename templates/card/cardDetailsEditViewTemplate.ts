import { html, nothing } from 'lit-html';
import { keyed } from 'lit-html/directives/keyed.js';
import { live } from 'lit-html/directives/live.js';
import { markup } from '../../app/platform/cleanHtml';
import { CONST } from '../../app/utils/constants/Constants';
import type { CardTexts } from '../../app/utils/database/cardClass';
import { STR } from '../../app/utils/localization/STR';
import type { CardDraft } from '../../app/views/card/CardDraft';
import type { CardEditView } from '../../app/views/card/CardEditView';
import { linksWhileTyping } from '../../app/views/card/outsideLinks';
import { areTranscriptsShown } from '../../app/views/commons/cardRemarks';
import { learnedLanguage } from '../commons/learnedLanguage';
import { categorySelectionTemplate } from './categorySelectionTemplate';
import { failureLine, fieldLabels, valueOfField } from './formParts';
import { outsideLinksTemplate } from './outsideLinksTemplate';

function textField(view: CardEditView, { fields, isMonolingual }: CardDraft, name: keyof CardTexts) {
  const isRequired = name === 'original' || name === 'translation';
  const isLearned = isMonolingual || name === 'original' || name === 'moreTxt';
  const isMarked = isRequired && view.isMarked;
  return html`
    <label>${fieldLabels(isMonolingual)[name]}${isRequired ? ' (*)' : ''}
      <textarea name=${name} class=${isMarked ? 'mandatory_field' : ''} lang=${isLearned ? learnedLanguage() : nothing}
        rows=${fields[name].split('\n').length} aria-required=${isRequired} aria-invalid=${isMarked && !fields[name]}
        .value=${live(fields[name])} @input=${(event: Event) => view.change({ [name]: valueOfField(event) })}></textarea>
    </label>`;
}

const imageField = (view: CardEditView, { isOwn, fields }: CardDraft) =>
  isOwn
    ? html`<label>${STR.imageURL} (${STR.imageURLOptionalText})
        <input name="original_image" inputmode="url" autocorrect="off" autocapitalize="off" .value=${live(fields.image)}
          @input=${(event: Event) => view.change({ image: valueOfField(event) })} /></label>`
    : nothing;

const swapButton = (view: CardEditView, draft: CardDraft) =>
  html`<button class="btn-flat icon btn-swap-content" @click=${() => view.swap(draft)}>${STR.SwapOriginalTranslation}</button>`;

const transcript = ({ card: { trans_original } }: CardDraft) =>
  trans_original && areTranscriptsShown() ? html`<p class="transcript trans_original">${markup(trans_original)}</p>` : nothing;

const bilingualFields = (view: CardEditView, draft: CardDraft) => [
  textField(view, draft, 'original'),
  transcript(draft),
  textField(view, draft, 'moreTxt'),
  imageField(view, draft),
  view.options.word ? swapButton(view, draft) : nothing,
  textField(view, draft, 'translation'),
  textField(view, draft, 'moreTxtTr'),
];

const monolingualFields = (view: CardEditView, draft: CardDraft) => [
  textField(view, draft, 'original'),
  textField(view, draft, 'translation'),
  textField(view, draft, 'moreTxt'),
  imageField(view, draft),
];

const levelSlider = (view: CardEditView, { isOwn, fields: { level } }: CardDraft) => html`
  <label class="card-level">${STR.cardLevel}<b aria-hidden="true">${level}</b>
    <input type="range" min="0" max=${CONST.CHANGE_DIRECTION_FROM_LEVEL_MAX_LEVEL} .value=${live(`${level}`)} ?disabled=${!isOwn}
      @input=${(event: Event) => view.change({ level: Number(valueOfField(event)) })} />
  </label>`;

const keepSoundSwitch = (view: CardEditView, { fields: { keepSound } }: CardDraft) => html`
  <label class="keep-sound">${STR.keepCardSound}
    <input type="checkbox" class="switch" .checked=${live(keepSound)} @change=${() => view.change({ keepSound: !keepSound })} />
  </label>`;

const references = ({ lookedUp }: CardEditView, { fields, isMonolingual }: CardDraft) =>
  outsideLinksTemplate(linksWhileTyping(fields[lookedUp], lookedUp === 'translation', isMonolingual));

const form = (view: CardEditView, draft: CardDraft) => html`
  <div class="screen card-form card-detail">
    <div class="fields">
      ${draft.isMonolingual ? monolingualFields(view, draft) : bilingualFields(view, draft)}
      ${view.categories.options.length > 1 ? categorySelectionTemplate(view.categories, draft.fields.category) : nothing}
      ${levelSlider(view, draft)}
      ${draft.isOwn ? nothing : keepSoundSwitch(view, draft)}
    </div>
    ${draft.isOwn ? references(view, draft) : nothing}
    <div class="actions">
      ${failureLine(view.saving)}
      <button class="btn btn-main btn-save" @click=${() => view.save(draft)}>${STR.Save}</button>
    </div>
  </div>`;

/** Each visit has fields of its own: "undo" must not bring back the text of another card. */
export const cardDetailsEditViewTemplate = (view: CardEditView, draft: CardDraft) => html`${keyed(view, form(view, draft))}`;
