import { App } from '@capacitor/app';
import { nativeBackButtonActivated } from './conf/backButton';
import { panels } from './platform/panels';
import { MediaQuery } from './utils/MediaQuery';
import { ZORV } from './utils/ZORV';

/** What happens to the app from outside: the phone's back button, a turned or resized screen. */
export function followAppLife(): void {
  MediaQuery.on('tabletLayout', () => ZORV.trigger('tabletLayout'));
  void App.addListener('backButton', () => {
    if (!panels.isChanging()) nativeBackButtonActivated();
  });
}
