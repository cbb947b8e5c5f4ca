import { HTTPException } from 'hono/http-exception';
import { serverStore } from '../store/serverStore';
import { type Account, findAccount } from './accounts';

export const accountOf = (address: string) => serverStore.transaction((run) => findAccount(run, address));

/** Rejects with 404 when the address has none. */
export async function existingAccountOf(address: string): Promise<Account> {
  const account = await accountOf(address);
  if (!account) throw new HTTPException(404, { message: 'No account has this address.' });
  return account;
}
