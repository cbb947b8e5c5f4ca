import { type Account, changePassword, createAccount, findAccount, lockAccount, markVerified } from '../accounts/accounts';
import { issueToken } from '../accounts/tokens';
import type { Language } from '../base/languages';
import { declareTables } from '../store/declareTables';
import type { Run } from '../store/Store';
import { type Identity, refusedToken } from './Identity';

declareTables('providers', [
  'CREATE TABLE identities (provider TEXT NOT NULL, user_id TEXT NOT NULL, uid BIGINT NOT NULL, PRIMARY KEY (provider, user_id))',
]);

/** Finds or makes the account of someone whom a provider has recognised, and gives their device a token of it. */
export async function signIn(run: Run, identity: Identity, language: Language) {
  const known = await accountOfIdentity(run, identity);
  const { account, isNew } = known ? { account: known, isNew: false } : await joinByAddress(run, identity, language);
  return { address: account.address, isNew, token: await issueToken(run, account.uid) };
}

async function accountOfIdentity(run: Run, { provider, userId }: Identity): Promise<Account | undefined> {
  const sql = 'SELECT accounts.* FROM identities JOIN accounts USING (uid) WHERE provider = ? AND user_id = ?';
  return (await run<Account>(sql, [provider, userId]))[0];
}

async function joinByAddress(run: Run, { provider, userId, address }: Identity, language: Language) {
  if (!address) throw refusedToken();
  const created = await createAccount(run, address, null, language);
  const { uid } = created ?? (await findAccount(run, address))!;
  const account = (await lockAccount(run, uid))!;
  // A stranger may have made the account, to wait in it for the owner of the address.
  if (!account.verified) await changePassword(run, uid, null);
  await markVerified(run, uid);
  await run('INSERT INTO identities VALUES (?, ?, ?) ON CONFLICT DO NOTHING', [provider, userId, uid]);
  return { account, isNew: !!created };
}
