import { render } from 'lit-html';
import { loadingTemplate } from '../../../templates/shell/loadingTemplate';
import { panels } from '../../platform/panels';
import { STR } from '../../utils/localization/STR';
import { renderHeader } from './header';

/** The app was opened on a screen that has to wait for the database: its panel says so meanwhile. */
export function showStartPanel(panelId: string): void {
  const panel = document.getElementById(panelId)!;
  renderHeader({ left: 'none', title: STR.AppName });
  render(loadingTemplate(), panel);
  void panels.show(panel, '', 'forward');
}
