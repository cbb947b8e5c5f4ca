/*
 * Draws the wizard page on which the learner picks a course, and from which the interface language
 * can be changed. The page object supplies the courses and takes the choices, while the view's
 * onTap gets the taps that bubble up, Next among them.
 */
import { html, nothing } from 'lit-html';
import { Localization } from '../../app/utils/localization/Localization';
import { STR } from '../../app/utils/localization/STR';
import { DynSTR } from '../../app/utils/placeholders/DynSTR';
import { interfaceLanguage } from '../../app/views/wizard/askForLanguage';
import type { MixedChooseUILanguageOrAppViewMixin as Page } from '../../app/views/wizard/pages/MixedChooseUILanguageOrAppViewMixin';
import type { StartWizardView } from '../../app/views/wizard/StartWizardView';
import { languageListTemplate } from './languageListTemplate';

const languageButton = (page: Page) => html`
  <button id="choose-ui-lang" class="btn-flat icon btn-change-lang-flag-${interfaceLanguage()}" aria-haspopup="dialog"
    @click=${() => page.chooseInterfaceLanguage()}>${STR.iSpeak} ${DynSTR.getLanguageName(interfaceLanguage())}</button>`;

/**
 * The result of updateAppLangSettings is dropped, so nothing here waits for the change: the mark
 * moves once the template is rendered with a new nextLanguage. An app with one interface language
 * has nothing to change and gets no button for it.
 */
export const mixedChooseUILanguageOrAppTemplate = (view: StartWizardView, page: Page) => html`
  <div class="screen" @click=${view.onTap}>
    <div class="wizard-content wizard-opening">
      <div class="question"><h1>${STR.originalAskMsg}</h1></div>
      ${languageListTemplate({
        name: 'choose-app-lang',
        idPrefix: 'lang-to-learn',
        choices: page.availableLanguages,
        chosen: page.nextLanguage,
        onChoose: (course) => void page.updateAppLangSettings(course),
      })}
    </div>
    <div class="actions">
      ${Localization.isMonoLingual() ? nothing : languageButton(page)}
      <button class="btn btn-main btn-next-wizard-step">${STR.Next}</button>
    </div>
  </div>`;
