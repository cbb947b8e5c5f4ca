import { html, nothing } from 'lit-html';
import { live } from 'lit-html/directives/live.js';
import { Util } from '../../app/utils/base/Util';
import { CONST } from '../../app/utils/constants/Constants';
import { STR } from '../../app/utils/localization/STR';
import { sleepScreen } from '../../app/views/road/sleepScreen';
import type { WakeUp } from '../../app/views/road/WakeUp';

const scheduled = (wakeUp: WakeUp) => html`
  <li>
    <div class="setting road-scheduled">
      <h3>${STR.scheduledAt} <b>${Util.getShortTimeStr(wakeUp.scheduledTime)}</b></h3>
      <button class="btn-flat" @click=${() => wakeUp.chooseTime()}>${STR.change}</button>
      ${sleepScreen.isAvailable() ? html`<button class="btn btn-fade-screen" @click=${sleepScreen.fadeToBlack}>${STR.startSleepModeBtn}</button>` : nothing}
    </div>
  </li>`;

export const wakeUpTemplate = (wakeUp: WakeUp) => html`
  <div>
    <div class="road-wake-title">
      <h2>${STR.learnWhileSleep}</h2>
      <a class="btn-icon icon action-help" href="#page/${CONST.HELP_SLEEP_MODE_PAGE}" data-reverse="false" data-transition="down" aria-label=${STR.moreInfo}></a>
    </div>
    <ul class="content-list">
      <li>
        <label class="setting">
          <h3>${STR.playAutomatically}</h3>
          <input type="checkbox" role="switch" class="switch wake-switch" .checked=${live(wakeUp.isOn)}
            @change=${({ target }: Event) => ((target as HTMLInputElement).checked ? wakeUp.chooseTime() : wakeUp.switchOff())}>
        </label>
      </li>
      ${wakeUp.scheduledTime ? scheduled(wakeUp) : nothing}
    </ul>
  </div>`;
