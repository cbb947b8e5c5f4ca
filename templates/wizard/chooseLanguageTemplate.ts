/*
 * Draws the wizard page on which the learner picks the language of the translations. A choice goes
 * to onChoose at once, while a tap on Next bubbles up to the view's onTap.
 */
import { html, nothing } from 'lit-html';
import { Localization } from '../../app/utils/localization/Localization';
import { STR } from '../../app/utils/localization/STR';
import { DynSTR } from '../../app/utils/placeholders/DynSTR';
import { upperFirst } from '../../app/utils/placeholders/dynstr/upperFirst';
import type { StartWizardView } from '../../app/views/wizard/StartWizardView';
import { languageListTemplate } from './languageListTemplate';

/** The greeting ends with the first exclamation mark. */
function welcome() {
  const course = upperFirst(DynSTR.getOriginalLongLanguageNameWithTypeVersion()) ?? '';
  // The replacement is a function so that a $ in a name stays a plain character. A course that
  // already has the app's name in it is not given that name twice.
  const text = STR.translationAskMsg.replace('APP_NAME', () => (/kavatrilo/i.test(course) ? course : `${STR.AppName} ${course}`));
  // 'Hi! Which one?' splits into 'Hi!' and ' Which one?'. Without an exclamation mark nothing
  // matches, and the whole text becomes the heading.
  const [, greeting = text, question] = /^(.*?!)(.*)$/s.exec(text) ?? [];
  return html`<h1>${greeting}</h1>${question ? html`<p class="separated_header">${question}</p>` : nothing}`;
}

export const chooseLanguageTemplate = (view: StartWizardView, onChoose: (code: string) => void) => html`
  <div class="screen" @click=${view.onTap}>
    <div class="wizard-content wizard-opening">
      <div class="question">${welcome()}</div>
      <p class="iSpeakLang">${STR.iSpeak}</p>
      ${languageListTemplate({
        name: 'choose-lang-list',
        idPrefix: 'lang',
        choices: DynSTR.getSupportedTranslationWithLabel(),
        chosen: Localization.getLoadedTranslationLang(),
        onChoose,
      })}
    </div>
    <div class="actions"><button class="btn btn-main btn-next-wizard-step">${STR.Next}</button></div>
  </div>`;
