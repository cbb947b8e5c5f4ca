import { LocalParams } from '../utils/device/LocalParams';

const TARGET = '&target=';

/** No valid scheme of a URL: such a link cannot be parsed as one. */
export const DEEP_LINK = 'app_deeplink://';

/** Where the device keeps what a link or a notification asks for, until the app has followed it. */
export const REQUEST = {
  page: 'push_notif',
  courseOfPage: 'push_notif_target',
  course: 'switch_app_from_push_notif',
  deepLink: 'deeplink_from_push_notif',
} as const;

/** Notes the link that the phone has opened the app with, for the app to follow once it can. Other addresses are ignored. */
export function handleOpenURL(address = ''): void {
  if (address.includes('dynpage')) noteRemotePage(address.slice(address.lastIndexOf('#') + 1));
  else if (address.includes(DEEP_LINK)) LocalParams.setParam(REQUEST.deepLink, address);
  else if (address.includes('app://')) LocalParams.setParam(REQUEST.course, address);
}

/** A page may name the course that it is meant for. */
function noteRemotePage(address: string): void {
  const [page = '', ...course] = address.split(TARGET);
  LocalParams.setParam(REQUEST.page, page);
  if (course.length) LocalParams.setParam(REQUEST.courseOfPage, course.join(TARGET));
  else LocalParams.removeParam(REQUEST.courseOfPage);
}
