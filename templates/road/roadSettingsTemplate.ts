import { html, nothing } from 'lit-html';
import { live } from 'lit-html/directives/live.js';
import { STR } from '../../app/utils/localization/STR';
import type { RoadSettingsPanel } from '../../app/views/road/RoadSettingsPanel';
import type { RoadView } from '../../app/views/road/RoadView';
import { CHOOSE_CARDS_MODE, roadSettings } from '../../app/views/road/roadSettings';
import { keepFocus } from '../commons/keepFocus';
import { wakeUpTemplate } from './wakeUpTemplate';

const THINKING_SECONDS = Array.from({ length: 20 }, (_, index) => index + 1);

const sources = [
  ['learnt-cards-choice', CHOOSE_CARDS_MODE.LEARNT_CARDS, 'audioLearntCards'],
  ['favourite-cards-choice', CHOOSE_CARDS_MODE.FAVOURITE_CARDS, 'audioFavouriteCards'],
  ['new-cards-choice', CHOOSE_CARDS_MODE.NEW_CARDS, 'audioNewCards'],
] as const;

/** By what is entered and not by the key, so that arrows, Delete and the number pad work. */
function refuseOtherThanDigits(event: InputEvent): void {
  if (/\D/.test(event.data ?? '')) event.preventDefault();
}

function cardCount(panel: RoadSettingsPanel) {
  const check = ({ target }: Event) => panel.checkCardCount(target as HTMLInputElement);
  return html`
    <div class="setting">
      <div>
        <h3><label for="road-card-count">${STR.numberOfCards}</label></h3>
        <p id="road-count-error" class="error" role="alert">${panel.countError}</p>
      </div>
      <input id="road-card-count" class="card-count-input" inputmode="numeric" maxlength="3" autocomplete="off" aria-describedby="road-count-error"
        .value=${`${roadSettings.cardCount.get()}`} @beforeinput=${refuseOtherThanDigits} @change=${check}>
    </div>`;
}

const thinkingTime = (panel: RoadSettingsPanel) => html`
  <label class="setting">
    <h3>${STR.thinkingTime}</h3>
    <select @change=${({ target }: Event) => panel.adjustThinkingTime(Number((target as HTMLSelectElement).value))}>
      ${THINKING_SECONDS.map(
        (seconds) =>
          html`<option value=${seconds} .selected=${live(seconds * 1000 === roadSettings.thinkingTimeMs.get())}>${seconds}&nbsp;${STR.seconds}</option>`,
      )}
    </select>
  </label>`;

const source = (panel: RoadSettingsPanel, [id, mode, label]: (typeof sources)[number]) => html`
  <li id=${id} role="none">
    <label class="setting">
      <h3>${STR[label]}</h3>
      <input type="radio" name="road-source" .checked=${live(mode === roadSettings.chooseCardsMode.get())}
        @click=${() => panel.updateChooseCardsMode(mode)}>
    </label>
  </li>`;

export const roadSettingsTemplate = (view: RoadView) => html`
  <section class="road-settings" tabindex="-1" aria-label=${STR.settings}>
    <ul class="content-list">
      <li>${cardCount(view.settings)}</li>
      <li>${thinkingTime(view.settings)}</li>
    </ul>
    <ul class="content-list" role="radiogroup" aria-label=${STR.roadCardSource}>${sources.map((one) => source(view.settings, one))}</ul>
    ${view.wakeUp.isAvailable ? wakeUpTemplate(view.wakeUp) : nothing}
    <button class="btn-flat icon road-settings-close" @mousedown=${keepFocus} @click=${() => view.hideSettingsAction()}>${STR.Close}</button>
  </section>`;
