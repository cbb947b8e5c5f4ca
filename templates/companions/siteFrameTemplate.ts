import { html, type TemplateResult } from 'lit-html';
import { Device } from '../../app/utils/device/Device';
import { STR } from '../../app/utils/localization/STR';
import type { SiteFrameView } from '../../app/views/companions/SiteFrameView';
import { loadingTemplate } from '../shell/loadingTemplate';
import { notLoadedTemplate } from './notLoadedTemplate';
import { notOfferedTemplate } from './notOfferedTemplate';

const siteMessage = (message: TemplateResult) => html`<div class="site-message">${message}</div>`;
const whyNot = () => (Device.isOnline() ? STR.msgProblemLoadingPage : STR.needConnectionForThisPage);

export function siteFrameTemplate({ state, source, title, el, retry, onFrameLoad }: SiteFrameView) {
  if (state === 'noSite') return notOfferedTemplate(STR.noCompanionSite);
  if (state === 'waiting') return siteMessage(loadingTemplate());
  if (state === 'failed') return siteMessage(notLoadedTemplate(whyNot(), retry));
  if (!source) return html``;
  return html`
    <div class="iframe_parent ${state === 'left' ? 'invisible_element' : ''}">
      <iframe id="iframe-${el.id}" title=${title} allow="microphone" sandbox="allow-forms allow-same-origin allow-scripts"
        src=${source} @load=${onFrameLoad}></iframe>
    </div>`;
}
