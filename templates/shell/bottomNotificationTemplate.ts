import { html, nothing } from 'lit-html';
import type { NoticeButton, NoticeParams } from '../../app/utils/base/NoticeParams';
import { STR } from '../../app/utils/localization/STR';

const meter = (percent: number) => html`
  <div class="meter" role="progressbar" aria-labelledby="notice-title" aria-valuenow=${Math.round(percent)}>
    <div class="meter-progress" style="width: ${percent}%"></div>
  </div>`;

export function bottomNotificationTemplate({ title, message, progress, buttons = [], tickBox }: NoticeParams, hide: () => void) {
  const tap = ({ onTap, keepsNotice }: Partial<NoticeButton>) => {
    if (!keepsNotice) hide();
    onTap?.();
  };
  const button = (one: NoticeButton) =>
    html`<button class=${one === buttons.at(-1) ? 'btn' : 'btn-flat'} @click=${() => tap(one)}>${one.label}</button>`;
  const tick = ({ target }: Event) => {
    // The same box comes again with the next notice.
    (target as HTMLInputElement).checked = false;
    tap({ onTap: tickBox?.onTick });
  };
  const box = () => html`<label class="choice"><input type="checkbox" @change=${tick} />${tickBox?.label}</label>`;
  return html`
    <div>
      <button class="btn-icon icon btn-hide-bottomnotification" aria-label=${STR.hideNotice} @click=${hide}></button>
      <h2 id="notice-title" class="bottom-notification-title"><span class=${progress === undefined ? '' : 'dots'}>${title}</span></h2>
      ${progress === undefined ? nothing : meter(progress)}
      ${message ? html`<p>${message}</p>` : nothing}
      ${tickBox ? box() : nothing}
      ${buttons.length ? html`<div class="dialog-buttons">${buttons.map(button)}</div>` : nothing}
    </div>`;
}
