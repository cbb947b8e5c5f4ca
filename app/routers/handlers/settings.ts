import '../../../style/settings.css';
import { AdminSettingsView } from '../../views/settings/AdminSettingsView';
import { ConfigView } from '../../views/settings/ConfigView';
import { AppView } from '../../views/shell/AppView';
import type { Handlers } from '../families';

function config(segment?: string): void {
  const viewOptions = { update: segment === 'update' };
  AppView.open(new ConfigView(viewOptions), { isConsiderOptions: true, viewOptions });
}

function adminSettings(): void {
  AppView.reloadPage(AdminSettingsView.panel);
  AppView.open(new AdminSettingsView({}));
}

export const handlers: Handlers<'settings'> = { config, adminSettings };
