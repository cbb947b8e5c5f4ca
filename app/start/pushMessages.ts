import { localNotifications } from '../platform/localNotifications';
import { isWebAddress, openOutside } from '../platform/openOutside';
import { type PushMessage, push } from '../platform/push';
import { Logger } from '../utils/base/Logger';
import { UI } from '../utils/base/UI';
import { Device } from '../utils/device/Device';
import { LocalParams } from '../utils/device/LocalParams';
import { STR } from '../utils/localization/STR';
import { absence } from './absence';
import { DEEP_LINK, handleOpenURL, REQUEST } from './handleOpenURL';
import { handleAnyPredefinedLaunchURL } from './launchRequests';

const CHANNEL = { id: 'custom_channel_id', name: 'Custom channel', importance: 1 } as const;

let isListening = false;

/** The app's own notifications, which need no push plugin. An iPhone's carry a deep link, Android's what a push message does. */
export function followNotificationTaps(): void {
  localNotifications.onTap(({ data }) => {
    if (!Device.isIOS) return followData(data);
    if (!data) return;
    handleOpenURL(DEEP_LINK + data);
    void handleAnyPredefinedLaunchURL();
  });
}

/** The token is asked for at each call, since an earlier one may have found no network. */
export async function setUpPush(): Promise<void> {
  if (!push.isAvailable()) return;
  if (!isListening) listen();
  await Promise.all([push.createChannel(CHANNEL), push.register()]).catch((error) => Logger.warn(`Push is not set up: ${error}`));
}

function listen(): void {
  isListening = true;
  push.onMessage(onForegroundMessage);
  push.onTap(onBackgroundMessage);
  push.onToken((token) => {
    Logger.debug(LocalParams.getParam('FCM_TOKEN') ? 'Got device refresh token: ' : 'Got device token: ');
    LocalParams.setParam('FCM_TOKEN', token);
  });
}

function onForegroundMessage(message: PushMessage): void {
  Logger.debug(`New foreground FCM message: ${JSON.stringify(message)}`);
  if (message.title || message.body) void show(message);
  else followData(message.fields.data);
}

function onBackgroundMessage(message: PushMessage): void {
  Logger.debug(`New background FCM message: ${JSON.stringify(message)}`);
  const link = linkOf(message);
  if (!link) followData(message.fields.data);
  else if (absence.isReloadDue()) LocalParams.setParam(REQUEST.deepLink, link);
  else openOutside(link);
}

async function show(message: PushMessage): Promise<void> {
  const link = linkOf(message);
  const answer = await UI.sheet({ title: message.title, message: message.body, btnOK: link && STR.getOffer });
  if (link && answer === 'ok') openOutside(link);
}

function linkOf({ fields: { external_link: link } }: PushMessage): string | undefined {
  if (typeof link === 'string' && isWebAddress(link)) return link;
  if (link) Logger.warn('The link of a push message is dropped: it is no web address');
  return undefined;
}

/** "#learn/review|es" asks for a screen, whatever the course; "fr" for a course. */
function followData(data: unknown): void {
  if (!data || typeof data !== 'string') return;
  const [first = '', ...rest] = data.replaceAll('"', '').split('|');
  if (rest.length === 0) LocalParams.setParam(REQUEST.course, first);
  if (rest.length === 1) LocalParams.setParam(REQUEST.deepLink, first);
  void handleAnyPredefinedLaunchURL();
}
