import type { Learner } from './Learner';

/** Fills in the account form and sends it, be it to log in or to make an account. */
export async function submitAccount(learner: Learner, email: string, password: string): Promise<void> {
  const { page } = learner;
  const passwordField = page.getByLabel('Password', { exact: true });
  await learner.arrivesAt('accountSetup');
  await page.getByLabel('E-mail', { exact: true }).fill(email);
  await passwordField.fill(password);
  await page.getByRole('checkbox').check();
  await passwordField.press('Enter');
}
