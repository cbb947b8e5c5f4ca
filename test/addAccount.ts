import { createAccount, findAccount } from '../server/accounts/accounts';
import { hashPassword } from '../server/accounts/passwords';
import { issueToken } from '../server/accounts/tokens';
import { openStore } from '../server/store/openStore';

/** Puts an account into the store of the server with this data folder, be it running or not. Answers its uid. */
export async function addAccount(dataFolder: string, address: string, password: string): Promise<number> {
  const [store, passwordHash] = await Promise.all([openStore(dataFolder), hashPassword(password)]);
  const account = await store.transaction((run) => createAccount(run, address, passwordHash)).finally(store.close);
  if (!account) throw new Error(`${address} has an account already.`);
  return account.uid;
}

/** A token such as a login leaves on a device. An address without an account gets one, with this password. */
export async function tokenFor(dataFolder: string, address: string, password: string): Promise<string> {
  const [store, passwordHash] = await Promise.all([openStore(dataFolder), hashPassword(password)]);
  return store
    .transaction(async (run) =>
      issueToken(run, ((await createAccount(run, address, passwordHash)) ?? (await findAccount(run, address)))!.uid),
    )
    .finally(store.close);
}
