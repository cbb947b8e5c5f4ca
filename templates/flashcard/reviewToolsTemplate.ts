import { html, nothing } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import type { Face } from '../../app/views/flashcard/Face';
import type { ImageWritingFlashcardView } from '../../app/views/flashcard/ImageWritingFlashcardView';

/** What the learner can do before turning a card: say the answer, write it, and ask for a hint when writing. */
export const reviewToolsTemplate = (view: ImageWritingFlashcardView, { writing, voice, extraFrontOptions }: Face) => html`
  ${extraFrontOptions?.()}
  ${
    voice
      ? html`<button class="btn-icon icon btnx-record-review ${voice.state}" aria-label=${STR.RepeatAndRecord}
          @click=${() => view.recordAgain()}></button>`
      : nothing
  }
  <button class="btn-icon icon ${writing!.isOpen ? 'btn-keyboard-hide' : 'btn-keyboard-show'}"
    aria-label=${writing!.isOpen ? STR.hideKeyboard : STR.writeAnswer} @click=${() => view.toggleKeyboard()}></button>`;
