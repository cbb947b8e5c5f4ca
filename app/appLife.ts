import { App } from '@capacitor/app';
import { nativeBackButtonActivated } from './conf/backButton';
import { panels } from './platform/panels';
import { MediaQuery } from './utils/MediaQuery';
import { ZORV } from './utils/ZORV';

/** What happens to the app from outside: the phone's back button, a turned or resized screen, another app or tab in front. */
export function followAppLife(): void {
  MediaQuery.on('tabletLayout', () => ZORV.trigger('tabletLayout'));
  document.addEventListener('visibilitychange', () => ZORV.trigger(document.hidden ? 'app-paused' : 'app-resumed'));
  void App.addListener('backButton', () => {
    if (!panels.isChanging()) nativeBackButtonActivated();
  });
}
