import { html } from 'lit-html';
import { LocalParams } from '../../app/utils/device/LocalParams';
import { STR } from '../../app/utils/localization/STR';

/** The chat's way back leads to the screen that is noted here. */
const noteWayBack = () => LocalParams.setParam('PREVIOUS_VIEW', 'explore');

export const chatRowTemplate = () => html`
  <ul class="content-list">
    <li class="vivovudi_ai_bg_color">
      <a class="row" href="#zorvchatai" data-reverse="false" @click=${noteWayBack}>
        <i class="face"></i><div><h2>Dodivizo-RI</h2><p>${STR.vivovudi_ai_label}</p></div><i class="icon message-icon-ai"></i>
      </a>
    </li>
  </ul>`;
