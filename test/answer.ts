import type { Learner } from './Learner';

/** Taps a button of the dialog that says this. */
export const answer = ({ page }: Learner, text: string | RegExp, button = 'Ok') =>
  page.getByRole('dialog').filter({ hasText: text }).getByRole('button', { name: button }).click();
