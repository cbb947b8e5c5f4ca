import { Hono } from 'hono';
import { badField, type Form, withForm } from '../base/form';
import { languageOf } from '../base/languages';
import { serverStore } from '../store/serverStore';
import { appleIdentity } from './appleIdentity';
import { facebookIdentity } from './facebookIdentity';
import type { Identity } from './Identity';
import { signIn } from './signIn';

/** Trades a sign-in with Apple or Facebook for credentials. The address in the query is never read: anyone can write one there. */
export const providers = new Hono().post('/setupThirdPartyAccount', withForm, async (c) => {
  const identity = await identify(c.var.form);
  const { address, isNew, token } = await serverStore.transaction((run) => signIn(run, identity, languageOf(c.var.form.get('language'))));
  return c.json({ result: 'OK', generatedPassword: token, newAccount: `${isNew}`, email: address });
});

function identify(form: Form): Promise<Identity> {
  if (form.get('type') === 'apple') return appleIdentity(form.text('token'), form.text('identityToken'));
  if (form.get('type') === 'facebook') return facebookIdentity(form.text('token'));
  throw badField('type');
}
