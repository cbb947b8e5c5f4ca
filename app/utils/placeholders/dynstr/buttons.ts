import { html } from 'lit-html';
import { STR } from '../../localization/STR';

// Buttons in texts of the course. The page that shows them tells them by their class.

export const get_contactFormButton = () =>
  html`<button type="button" class="btn btn-contact btn-min-width-page">${STR.contactButton}</button>`;

export const get_resetTutorial = () => html`<button type="button" class="btn btn-resettutorial">${STR.resetTutorialBtn}</button>`;

export const get_showLeaderBoardBtn = () => html`<button type="button" class="btn btn-showLeaderBoard">${STR.Leaderboard}</button>`;

/** The progress screen has the means to share. */
export const get_btnShareSocial = () => html`<a class="btn" href="#progress" data-reverse="false">${STR.shareProgress}</a>`;

export const get_btnShareByEmail = () =>
  html`<button type="button" class="btn btn-sharezorv btn-min-width-page">${STR.shareEmailTitle}</button>`;

/** Friends are invited by e-mail too. */
export const get_btnInviteFacebookFriends = get_btnShareByEmail;
