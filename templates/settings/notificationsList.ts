import { html } from 'lit-html';
import type { LocalNotification } from '../../app/platform/localNotifications';
import { Localization } from '../../app/utils/localization/Localization';
import { STR } from '../../app/utils/localization/STR';

const when = (atMs: number) => new Date(atMs).toLocaleString(Localization.getLocale(), { dateStyle: 'full', timeStyle: 'medium' });

export const notificationsList = (notifications: LocalNotification[]) => html`
  <ul class="notifications-list">
    ${notifications.map(({ atMs, text }) => html`<li><b>${when(atMs)}</b>${STR.colon} ${text}</li>`)}
  </ul>`;
