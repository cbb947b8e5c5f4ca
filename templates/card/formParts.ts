import { html, nothing } from 'lit-html';
import type { CardTexts } from '../../app/utils/database/cardClass';
import { STR } from '../../app/utils/localization/STR';
import { DynSTR } from '../../app/utils/placeholders/DynSTR';
import type { Saving } from '../../app/views/card/Saving';

export const valueOfField = ({ target }: Event): string => (target as HTMLInputElement).value;

/** A listener for a form that stays on the page. */
export const submitting = (save: () => unknown) => (event: Event) => {
  event.preventDefault();
  save();
};

export const failureLine = ({ failure }: Saving) => (failure ? html`<p class="error" role="alert">${failure}</p>` : nothing);

export function fieldLabels(isMonolingual = false): CardTexts {
  const [learned, own] = [DynSTR.get_originalLngName(), DynSTR.get_translationLngName()];
  return {
    original: `${STR.WordIn} ${learned}`,
    moreTxt: `${isMonolingual ? STR.ExampleIn : STR.AdditionalTextIn} ${learned}`,
    translation: isMonolingual ? `${STR.DefinitionSynonymnIn} ${learned}` : `${STR.WordIn} ${own}`,
    moreTxtTr: `${STR.AdditionalTextIn} ${own}`,
  };
}
