import { lifecycle } from '../platform/lifecycle';
import { isWebAddress, openOutside } from '../platform/openOutside';
import { findRoute } from '../routers/routes';
import { Logger } from '../utils/base/Logger';
import { ZORV } from '../utils/base/ZORV';
import { Device } from '../utils/device/Device';
import { LocalParams } from '../utils/device/LocalParams';
import { Localization } from '../utils/localization/Localization';
import { absence } from './absence';
import { checkEvergreenMessagesOnce } from './evergreenMessages';
import { DEEP_LINK, handleOpenURL, REQUEST } from './handleOpenURL';
import { switchOffer } from './switchOffer';

/** By then the phone has told of the link that brought the app back. */
const AFTER_RESUME_MS = 500;
const NO_COURSE = 'app://null';
/** The course behind it decides nothing. */
const MARKER = /\?evergreen=[^?]*$/;

const stored = (key: string): string => `${LocalParams.getParam(key) ?? ''}`;
const isActive = (course: string) => course === 'all' || course === Localization.getAppVersion();

export function followLaunchRequests(): void {
  lifecycle.onOpenedByLink(handleOpenURL);
  ZORV.on('indexRenderUpdateMessage', () => void handleAnyPredefinedLaunchURL());
  ZORV.on('app-resumed', () => setTimeout(handleAnyPredefinedLaunchURL, AFTER_RESUME_MS));
}

/** Follows one of the requests that links and notifications have left. What cannot be followed now stays for a later call. */
export async function handleAnyPredefinedLaunchURL(): Promise<void> {
  await ZORV.course.when();
  if (absence.isReloadDue()) return;
  const course = stored(REQUEST.course);
  if (stored(REQUEST.page)) await followPage(stored(REQUEST.page));
  else if (Device.isIOS && course && course !== NO_COURSE) await followCourse(REQUEST.course, course.replace('app://', ''));
  else if (stored(REQUEST.deepLink)) await followDeepLink(stored(REQUEST.deepLink));
  else if (Device.isNativeShell) checkEvergreenMessagesOnce();
}

/** Only an iPhone has several courses in one app. There a page waits until its course is the active one. */
async function followPage(route: string): Promise<void> {
  const course = Device.isIOS ? stored(REQUEST.courseOfPage) : '';
  if (!course) return openRoute(REQUEST.page, route);
  if (switchOffer.isUnderWay()) return;
  if (!isActive(course) && Localization.isKnownCourse(course) && findRoute(route)) {
    await switchOffer.ask(course);
    // Another link may have come meanwhile.
    if (stored(REQUEST.page) !== route) return;
  }
  LocalParams.removeParam(REQUEST.courseOfPage);
  if (isActive(course)) openRoute(REQUEST.page, route);
  else refuse(REQUEST.page);
}

async function followDeepLink(text: string): Promise<void> {
  const start = text.includes(DEEP_LINK) ? text.indexOf(DEEP_LINK) + DEEP_LINK.length : 0;
  const link = text.slice(start).replace(MARKER, '');
  if (link.startsWith('#')) return openRoute(REQUEST.deepLink, link.slice(1));
  if (!isWebAddress(link)) return followCourse(REQUEST.deepLink, link);
  LocalParams.removeParam(REQUEST.deepLink);
  openOutside(link);
}

async function followCourse(key: string, course: string): Promise<void> {
  if (switchOffer.isUnderWay()) return;
  if (isActive(course)) return LocalParams.removeParam(key);
  if (!Localization.isKnownCourse(course)) return refuse(key);
  const request = stored(key);
  // Another link may have come while the question waited.
  await switchOffer.ask(course, () => stored(key) === request && LocalParams.removeParam(key));
}

function openRoute(key: string, route: string): void {
  if (findRoute(route)) {
    LocalParams.removeParam(key);
    ZORV.trigger('gotoURL', route);
  } else refuse(key);
}

/** The text itself stays out of the log: anyone can have written it. */
function refuse(key: string): void {
  LocalParams.removeParam(key);
  Logger.warn(`The request in ${key} is dropped: it leads to no screen or course that the app can open`);
}
