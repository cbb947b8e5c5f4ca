import type { Learner } from './Learner';

/** Fills in the account form and sends it, be it to log in or to make an account. */
export async function submitAccount(learner: Learner, email: string, password: string): Promise<void> {
  const { screen } = learner;
  const passwordField = screen.getByLabel('Password', { exact: true });
  await learner.arrivesAt('accountSetup');
  await screen.getByLabel('E-mail', { exact: true }).fill(email);
  await passwordField.fill(password);
  await screen.getByRole('checkbox').check();
  await passwordField.press('Enter');
}
