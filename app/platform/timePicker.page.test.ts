/*
 * Drives the picker against the test phone: a picked time comes back as numbers, a learner who
 * declines gives null, and the web platform rejects with 'unavailable'.
 */
import '../../test/phone';
import { expect, it } from 'vitest';
import { timePicker } from './timePicker';

const pick = () => timePicker.pick({ hour: 7, minute: 5 }, { doneButtonText: 'OK', cancelButtonText: 'Cancel' });

it('tells a picked time from none, and both from a picker that is not there', async () => {
  expect(await pick()).toEqual({ hour: 7, minute: 5 });
  window.phone.learner.agrees = false;
  expect(await pick()).toBeNull();
  window.phone.become('web');
  await expect(pick()).rejects.toMatchObject({ code: 'unavailable' });
});
