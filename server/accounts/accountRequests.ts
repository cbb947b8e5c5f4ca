import { type Context, Hono } from 'hono';
import { HTTPException } from 'hono/http-exception';
import { Door } from '../base/Door';
import { badField, withForm } from '../base/form';
import { languageOf } from '../base/languages';
import { publicUrl } from '../base/publicUrl';
import { mailLink } from '../links/mailLink';
import { mailTexts } from '../mail/mailTexts';
import { sendMail } from '../mail/sendMail';
import { serverStore } from '../store/serverStore';
import { accountOf, existingAccountOf } from './accountOf';
import { type Account, createAccount } from './accounts';
import { checkCredentials } from './checkCredentials';
import { isAllowedPassword } from './isAllowedPassword';
import { hashPassword } from './passwords';

const door = new Door();

const yesOrNo = (value: unknown) => (value ? 'YES' : 'NO');

/** What the account form asks. */
export const accountRequests = new Hono()
  .get('/accountExists', withForm, async (c) => c.text(yesOrNo(await accountOf(c.var.form.address('account')))))
  .get('/accountSecured', withForm, async (c) => c.text(yesOrNo((await accountOf(c.var.form.address('account')))?.password_hash)))
  .get('/isEmailVerified', withForm, async (c) => c.json({ result: yesOrNo((await accountOf(c.var.form.address('account')))?.verified) }))
  .post('/createAccount', withForm, async (c) => {
    const { form } = c.var;
    const account = await register(c, form.address('account'), form.text('password'), form.get('language'));
    // Also one without a password: its owner gets one by mail, and nobody else by typing it.
    if (!account) return c.text('ERROR_ACCOUNT_EXISTS', 400);
    if (form.get('isSendWelcomeEmail') === 'true') welcome(account);
    return c.text(`OK:${account.uid}`);
  })
  .post('/verifyCredentials', withForm, async (c) => {
    await verify(c, c.var.form.address('account'), c.var.form.text('password'));
    return c.text('OK');
  })
  .post('/requestResetPassword', withForm, async (c) => {
    const account = await existingAccountOf(c.var.form.address('account'));
    await mailLink(account, 'reset', languageOf(account.language));
    return c.text('OK');
  })
  .post('/sendEmailVerification', withForm, async (c) => {
    const account = await existingAccountOf(c.var.form.address('account'));
    await mailLink(account, 'verify', languageOf(account.language ?? c.var.form.get('language')));
    return c.text('OK');
  });

async function register(c: Context, address: string, password: string, language: string | null): Promise<Account | undefined> {
  if (!isAllowedPassword(password)) throw badField('password');
  if (await accountOf(address)) return undefined;
  const passwordHash = await door.pass([c], () => hashPassword(password));
  return serverStore.transaction((run) => createAccount(run, address, passwordHash, languageOf(language)));
}

/** Nobody waits for it, so that a slow or failing mail server costs no account. */
function welcome(account: Account): void {
  const language = languageOf(account.language);
  sendMail(account, { ...mailTexts[language].welcome, language, link: publicUrl() }).catch(() => {
    console.error(`Account ${account.uid} got no welcome mail.`);
  });
}

/** The check comes first, since the companion site's word makes the account. */
async function verify(c: Context, address: string, credential: string): Promise<void> {
  try {
    await checkCredentials(c, address, credential);
  } catch (error) {
    const isUnknown = error instanceof HTTPException && !(await accountOf(address));
    throw isUnknown ? new HTTPException(401, { message: 'ERROR_ACCOUNT_DOES_NOT_EXIST' }) : error;
  }
}
