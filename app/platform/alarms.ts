import { phonePlugin } from './phonePlugin';

export type Alarm = {
  name: string;
  /** Local time. The alarm rings once, when the clock next shows it. */
  hour: number;
  minute: number;
  /** An iPhone lets no alarm open an app, and shows this text in a notification instead. */
  message?: string;
};

/** What a shell's native side has to offer. */
export interface AlarmsPlugin {
  /** Takes the place of all alarms that were set before. Resolves when they are set. */
  replaceAll(options: { alarms: Alarm[] }): Promise<void>;
}

/** Alarms that wake the phone and bring the app to the front. On Android they need the permission "exactAlarms". */
export const alarms = phonePlugin<AlarmsPlugin, { wakeup: { name: string } }>('Alarms');
