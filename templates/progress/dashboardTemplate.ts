import { html, nothing } from 'lit-html';
import { CONST } from '../../app/utils/constants/Constants';
import { Localization } from '../../app/utils/localization/Localization';
import { STR } from '../../app/utils/localization/STR';
import { ZorvwebUtils } from '../../app/utils/social/ZorvwebUtils';
import type { DashboardView } from '../../app/views/progress/DashboardView';
import { type Link, linkListTemplate } from './linkListTemplate';

const tile = (icon: string, title: string, href: string): Link => ({ icon, title, href, startsAfresh: true });

function dialogTile(): Link | false {
  const { EXCLUDE_DIALOGS, LANGUAGE_ORIGINAL } = Localization.LOCALIZED;
  if (EXCLUDE_DIALOGS || LANGUAGE_ORIGINAL === 'ru') return false;
  const exam = Localization.getExamApp();
  return exam ? tile('icon-exams', STR.menuExams, CONST.EXAMS_HELP_INDEX[exam]) : tile('icon-dialogs', STR.menuDialog, '#dialog');
}

const chatTile = ({ openVivovudi }: DashboardView) => html`
  <div class="chat-tile">
    <button class="row" @click=${openVivovudi}>
      <i class="face"></i>
      <div><h2>Dodivizo-RI</h2><p>${STR.vivovudi_ai_label}</p></div>
    </button>
    <i class="icon"></i>
  </div>`;

export const dashboardTemplate = (view: DashboardView) => html`
  <div class="screen progress-screen">
    ${ZorvwebUtils.hasSite() ? chatTile(view) : nothing}
    ${linkListTemplate([
      dialogTile(),
      tile('icon-road', STR.roadModeTitle, '#road'),
      tile('icon-config', STR.settings, '#config'),
      { icon: 'icon-mail', title: STR.contactButton, onTap: view.showFAQ },
      tile('icon-about', STR.about, `#page/${CONST.INFO_PAGE}`),
      tile('icon-search', STR.Search, '#search'),
      view.hasCompanion && { icon: 'icon-browser', title: STR.premiumCourses, href: '#zorvweb' },
    ])}
  </div>`;
