import { clock } from '../platform/clock';
import { lifecycle } from '../platform/lifecycle';
import { panels } from '../platform/panels';
import { softKeyboard } from '../platform/softKeyboard';
import { ZORV } from '../utils/base/ZORV';
import { DBDAOStats } from '../utils/database/DBDAOStats';
import { DynValues } from '../utils/database/DynValues';
import { Device } from '../utils/device/Device';
import { MediaQuery } from '../utils/device/MediaQuery';
import { savedForms } from '../utils/sync/savedForms';
import { CachedVariable } from '../utils/variables/CachedVariable';
import { absence } from './absence';
import {
  endPeriod,
  listenForHandsFreeMode,
  startPeriod,
  trackNumberAppUsages,
  updateAppTimeOnResume,
  updateDailyAppTimeOnResume,
} from './appTime';
import { stopCountingActivity } from './browserActivity';

const GREETING_START_MS = 300;
const GREETING_MS = 700;

/** What happens to the app from outside: the phone's back button and keyboard, a turned or resized screen, another app or tab in front. */
export function followAppLife(): void {
  MediaQuery.on('tabletLayout', () => ZORV.trigger('tabletLayout'));
  lifecycle.onBackButton(() => {
    if (!panels.isChanging()) ZORV.trigger('backbuttonActivated');
  });
  softKeyboard.onShow((heightPx) => ZORV.trigger('showKeyboard', heightPx));
  softKeyboard.onHide(() => ZORV.trigger('hideKeyboard'));
  // The keyboard of an iPhone may leave the whole page pushed up.
  if (Device.isIOS) softKeyboard.onFieldLeft(() => scrollTo(0, 0));
  listenForHandsFreeMode();
  addEventListener('beforeunload', beforeLeaving);
  if (Device.isNativeShell) followPhone();
  else followTab();
}

function followTab(): void {
  lifecycle.onPause(() => ZORV.trigger('app-paused'));
  lifecycle.onResume(() => {
    ZORV.trigger('app-resumed');
    // Cards come due while the app waits, and the menus count them.
    void DynValues.recheckValues();
  });
}

function followPhone(): void {
  lifecycle.onPause(onPause);
  lifecycle.onResume(() => void onResume());
  void animateHomePage();
}

function onPause(): void {
  absence.begin();
  endPeriod();
  // An iPhone may stop the app in the middle of a write.
  if (!Device.isIOS && CachedVariable.get('wizard-shown') === true) void DBDAOStats.saveCardsUserStats();
  ZORV.trigger('app-paused');
}

async function onResume(): Promise<void> {
  absence.end();
  ZORV.trigger('app-resumed');
  startPeriod();
  await ZORV.course.when();
  await Promise.all([updateDailyAppTimeOnResume(), updateAppTimeOnResume(), trackNumberAppUsages(), DBDAOStats.saveCardsUserStats()]);
}

/** Whoever the browser asks may stay, and only a page that goes hears "pagehide". */
function beforeLeaving(event: Event): void {
  if (savedForms.areUnsent()) {
    event.preventDefault();
    addEventListener('pagehide', closeAppEvent, { once: true });
  } else closeAppEvent();
}

function closeAppEvent(): void {
  // In this order: the count of activity knows how long the last period can have been.
  stopCountingActivity();
  endPeriod();
}

async function animateHomePage(): Promise<void> {
  const home = document.getElementById('index')!;
  // Until then the splash screen hides it.
  await ZORV.course.when();
  await clock.wait(GREETING_START_MS);
  home.classList.add('loading');
  await clock.wait(GREETING_MS);
  home.querySelector('.indexContainer')?.classList.add('notransition');
  home.classList.remove('loading');
}
