import { html, nothing } from 'lit-html';
import { CONST } from '../../app/utils/constants/Constants';
import { STR, type StringKey } from '../../app/utils/localization/STR';
import { withLanguageName } from '../../app/utils/placeholders/dynstr/withLanguageName';
import { type DialogOptions, isPlayerStep, playerSteps } from '../../app/views/dialog/steps';

const playerLink = (dialogId: string, step: string) => `#dialog/${encodeURIComponent(dialogId)}/${step}`;

const message = (key: StringKey, mood = 'awake') => html`
  <div class="message">
    <div class="message-icon message-teacher is-${mood}"></div>
    <div class="message-content"><p>${withLanguageName(STR[key])}</p></div>
  </div>`;

const mainButton = (link: string, label: string) =>
  html`<div class="actions"><a class="btn btn-main" href=${link} data-reverse="false">${label}</a></div>`;

function stepRow(step: string, dialogId: string, current: number) {
  const position = CONST.getStepIndex(step);
  return html`
    <li class=${position === current ? 'selected' : position < current ? 'step-done' : ''}>
      <a class="row" href=${playerLink(dialogId, step)} data-reverse="false" aria-current=${position === current ? 'step' : nothing}>
        <i class="icon"></i><div><h2>${STR[playerSteps[step]!.title]}</h2></div>
      </a>
    </li>`;
}

const menu = (dialogId: string, current: number, said: unknown = nothing, button: unknown = nothing) => html`
  <div class="screen">
    ${said}
    <ol class="steps content-list">${Object.keys(playerSteps).map((step) => stepRow(step, dialogId, current))}</ol>
    ${button}
  </div>`;

export function dialogStepsViewTemplate({ dialogId, step }: DialogOptions) {
  const position = CONST.getStepIndex(step);
  if (step === CONST.MODE_DIALOG_END) return menu(dialogId, position, message('DialogMsgStep54', 'glad'), mainButton('#index', STR.Done));
  if (!isPlayerStep(step)) return menu(dialogId, 0);
  return menu(dialogId, position, message(playerSteps[step]!.message), mainButton(playerLink(dialogId, step), STR.Next));
}
