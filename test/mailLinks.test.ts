import { expect, inject, test } from 'vitest';
import { addAccount } from './addAccount';
import { openApp } from './app';
import { mailTo } from './mailbox';

const post = (request: string, fields: Record<string, string>) =>
  fetch(`${inject('address')}account/${request}`, { method: 'POST', body: new URLSearchParams(fields) });

test('the page behind a reset link explains a refused password, takes a good one, and then says that the link is dead', async () => {
  const account = 'forgetful@school.example';
  await addAccount(inject('dataFolder'), account, 'forgotten');
  await post('requestResetPassword', { account });
  const { link } = await mailTo(inject('dataFolder'), account);
  const page = await openApp({ path: link, expectedErrors: /status of (422|410)/ });
  const enter = async (password: string) => {
    await page.getByLabel('New password').fill(password);
    await page.keyboard.press('Enter');
  };
  await enter('token:1234');
  await page.getByRole('alert').waitFor();
  await enter('mañana + 100%');
  await page.getByText('Your new password is saved').waitFor();
  expect((await post('verifyCredentials', { account, password: 'mañana + 100%' })).status).toBe(200);
  await page.goto(link);
  await page.getByText('For a new one').waitFor();
});
