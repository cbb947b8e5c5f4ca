import { html, nothing } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { STR } from '../../app/utils/localization/STR';

/** The full policy lies on the maker's web site, where the settings name one. */
export const privacyTemplate = (site: string | undefined) => html`
  ${markup(STR.privacyAndConsent)}
  ${site ? html`<p><a href="${site}privacy/" target="_blank">${STR.readPrivacyPolicy}</a></p>` : nothing}`;
