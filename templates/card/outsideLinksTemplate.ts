import { html, nothing } from 'lit-html';
import { ZORV } from '../../app/utils/base/ZORV';
import { Device } from '../../app/utils/device/Device';
import { STR } from '../../app/utils/localization/STR';
import type { OutsideLink } from '../../app/views/card/outsideLinks';
import { PACKAGED_PICTURES } from '../commons/categoryPicture';
import { rowPicture } from '../commons/rowPicture';

function refuseOffline(tap: Event): void {
  if (Device.isOnline()) return;
  tap.preventDefault();
  ZORV.trigger('needNetwork');
}

const row = ({ name, line, picture, address, needsSystemBrowser }: OutsideLink) => html`
  <li>
    <a class="row external-link" href=${address} target=${needsSystemBrowser ? '_system' : '_blank'} rel="noopener" @click=${refuseOffline}>
      ${rowPicture(PACKAGED_PICTURES + picture)}<div><h3>${name}</h3><p>${line}</p></div><i class="icon"></i>
    </a>
  </li>`;

export const outsideLinksTemplate = (links: OutsideLink[]) =>
  links.length
    ? html`
      <section class="external-refs">
        <div class="message">
          <div class="message-content">
            ${STR.externalResources ? html`<h2>${STR.externalResources}</h2>` : nothing}<p>${STR.externalResourcesDesc}</p>
          </div>
          <div class="message-icon message-teacher"></div>
        </div>
        <ul class="content-list">${links.map(row)}</ul>
      </section>`
    : nothing;
