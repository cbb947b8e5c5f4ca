import { lifecycle } from '../platform/lifecycle';
import { panels } from '../platform/panels';
import { softKeyboard } from '../platform/softKeyboard';
import { ZORV } from '../utils/base/ZORV';
import { DynValues } from '../utils/database/DynValues';
import { MediaQuery } from '../utils/device/MediaQuery';

/** What happens to the app from outside: the phone's back button and keyboard, a turned or resized screen, another app or tab in front. */
export function followAppLife(): void {
  MediaQuery.on('tabletLayout', () => ZORV.trigger('tabletLayout'));
  lifecycle.onPause(() => ZORV.trigger('app-paused'));
  lifecycle.onResume(() => ZORV.trigger('app-resumed'));
  // Cards come due while the app waits, and the menus count them.
  ZORV.on('app-resumed', () => void DynValues.recheckValues());
  lifecycle.onBackButton(() => {
    if (!panels.isChanging()) ZORV.trigger('backbuttonActivated');
  });
  softKeyboard.onShow((heightPx) => ZORV.trigger('showKeyboard', heightPx));
  softKeyboard.onHide(() => ZORV.trigger('hideKeyboard'));
}
