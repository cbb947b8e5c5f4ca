import { randomUUID } from 'node:crypto';
import { serverStore } from '../store/serverStore';
import { createAccount } from './accounts';
import { hashPassword } from './passwords';
import { issueToken } from './tokens';

/** For tests: a new account in the server's store. `secret` is a token of it. */
export async function testAccount(password?: string) {
  const email = `${randomUUID()}@school.example`;
  const passwordHash = password ? await hashPassword(password) : null;
  return serverStore.transaction(async (run) => {
    const { uid } = (await createAccount(run, email, passwordHash))!;
    return { uid, email, secret: await issueToken(run, uid) };
  });
}
