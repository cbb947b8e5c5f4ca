import { html, nothing } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { Localization } from '../../app/utils/localization/Localization';
import { STR } from '../../app/utils/localization/STR';
import { DynSTR } from '../../app/utils/placeholders/DynSTR';
import type { PageView } from '../../app/views/page/PageView';
import { loadingTemplate } from '../shell/loadingTemplate';
import { missingPageTemplate } from './missingPageTemplate';
import { pageFooterTemplate } from './pageFooterTemplate';
import { pageNavViewTemplate } from './pageNavViewTemplate';

const wayHome = () => html`<p class="align-center"><a class="btn" href="#index" data-reverse="true">${STR.menuHome}</a></p>`;

/** Not every client brings a logo. */
const hidePicture = ({ target }: Event) => (target as Element).classList.add('invisible_element');

const branding = () => html`
  <div class="align-center">
    <img src="images/app-specific/${Localization.getAppVersion()}/branded_logo.png" alt="" @error=${hidePicture} />
    <h2>${DynSTR.getCustomCreditsSection()}</h2>
  </div>`;

export function pageViewTemplate(view: PageView) {
  const { page } = view;
  if (page === undefined) return loadingTemplate();
  if (page === null) return missingPageTemplate();
  return html`
    <div class="pageViewContent" @click=${view.onTextTap}>
      ${view.isBranded ? branding() : nothing}
      ${markup(page.contentHtml)}
      ${page.isBonusPage() ? wayHome() : nothing}
    </div>
    ${pageFooterTemplate(view)}
    ${pageNavViewTemplate(view)}`;
}
