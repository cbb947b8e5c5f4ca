/*
 * Asks the phone's dialog for a time of day, turning hour and minute into the plugin's text and
 * its answer back into numbers. A cancelled or dismissed dialog becomes null, while other errors
 * go on to the caller.
 */
import type { DatetimePickerPlugin } from '@capawesome-team/capacitor-datetime-picker';
import { errorCode, phonePlugin } from './phonePlugin';

export type TimeOfDay = { hour: number; minute: number };
type Labels = { doneButtonText: string; cancelButtonText: string };

const plugin = phonePlugin<DatetimePickerPlugin>('DatetimePicker');

/** The phone's own dialog for a time of day. */
export const timePicker = {
  isAvailable: plugin.isAvailable,

  /** Null when the learner picks none. */
  async pick(first: TimeOfDay, labels: Labels): Promise<TimeOfDay | null> {
    // Hour 7 and minute 5 become "07:05", the two-digit form that the format below names.
    const value = [first.hour, first.minute].map((part) => `${part}`.padStart(2, '0')).join(':');
    try {
      const picked = await plugin.present({ mode: 'time', format: 'HH:mm', value, ...labels });
      const [hour, minute] = picked.value.split(':');
      return { hour: Number(hour), minute: Number(minute) };
    } catch (error) {
      if (errorCode(error) === 'canceled' || errorCode(error) === 'dismissed') return null;
      throw error;
    }
  },
};
