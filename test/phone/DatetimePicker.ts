import type { DatetimePickerPlugin } from '@capawesome-team/capacitor-datetime-picker';
import { failure } from './parts/failure';
import { learner } from './parts/learner';

export default {
  /** The learner takes the time that is offered. */
  async present({ value = '' } = {}) {
    if (!learner.agrees) throw failure('canceled');
    return { value };
  },
} satisfies Partial<DatetimePickerPlugin>;
