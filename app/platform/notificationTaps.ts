import { notificationPlugin } from './notificationPlugin';

type Kind = 'alarm' | 'other';
type Handler = (extra: never) => void;

const handlers: Partial<Record<Kind, Handler>> = {};
const early: Record<Kind, unknown[]> = { alarm: [], other: [] };
let isListening = false;

/** Alarms and the app's other notifications share one plugin. What each was scheduled with tells them apart. */
export const isAlarm = (extra: unknown): boolean => typeof (extra as { alarm?: unknown } | undefined)?.alarm === 'string';

/**
 * One handler a kind. The phone keeps the tap that started the app for the first listener alone,
 * so there is only one, and it keeps a tap until its handler has come.
 */
export function onNotificationTap(kind: Kind, handler: Handler): void {
  handlers[kind] = handler;
  for (const extra of early[kind].splice(0)) handler(extra as never);
  if (isListening) return;
  isListening = true;
  notificationPlugin.on('localNotificationActionPerformed', ({ actionId, notification }) => actionId === 'tap' && pass(notification.extra));
}

function pass(extra: unknown): void {
  const kind = isAlarm(extra) ? 'alarm' : 'other';
  const handler = handlers[kind];
  if (handler) handler((extra ?? {}) as never);
  else early[kind].push(extra ?? {});
}
