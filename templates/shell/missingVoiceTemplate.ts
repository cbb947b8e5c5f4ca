import { html, nothing } from 'lit-html';
import { fillText, STR } from '../../app/utils/localization/STR';

export const missingVoiceTemplate = (language: string) => html`
  ${fillText(STR.noSynthTranslationLang, { lang: STR[`LngName_${language}`] ?? language })}
  ${STR.soundSynthesisInstallFaqLink ? html`<a href=${STR.soundSynthesisInstallFaqLink} target="_blank">${STR.soundSynthesisInstallFaqLinkText}</a>` : nothing}`;
