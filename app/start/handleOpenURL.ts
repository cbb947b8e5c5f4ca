import { LocalParams } from '../utils/device/LocalParams';

const TARGET = '&target=';

/** Notes the link that the phone has opened the app with, for the app to follow once it can. Other addresses are ignored. */
export function handleOpenURL(address = ''): void {
  if (address.includes('dynpage')) noteRemotePage(address.slice(address.lastIndexOf('#') + 1));
  else if (address.includes('app_deeplink://')) LocalParams.setParam('deeplink_from_push_notif', address);
  else if (address.includes('app://')) LocalParams.setParam('switch_app_from_push_notif', address);
}

/** A page may name the course that it is meant for. */
function noteRemotePage(address: string): void {
  const [page = '', ...course] = address.split(TARGET);
  LocalParams.setParam('push_notif', page);
  if (course.length) LocalParams.setParam('push_notif_target', course.join(TARGET));
  else LocalParams.removeParam('push_notif_target');
}
