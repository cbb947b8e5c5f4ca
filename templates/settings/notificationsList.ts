import { html } from 'lit-html';
import type { LocalNotification } from '../../app/platform/localNotifications';
import { Localization } from '../../app/utils/localization/Localization';

const when = (atMs: number) => new Date(atMs).toLocaleString(Localization.getLocale(), { dateStyle: 'full', timeStyle: 'medium' });

export const notificationsList = (notifications: LocalNotification[]) => html`
  <ul class="notifications-list">
    ${notifications.map(({ atMs, text }) => html`<li><b>${when(atMs)}</b>: ${text}</li>`)}
  </ul>`;
