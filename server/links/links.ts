import { type Context, Hono } from 'hono';
import { changePassword, markVerified } from '../accounts/accounts';
import { isAllowedPassword } from '../accounts/isAllowedPassword';
import { hashPassword } from '../accounts/passwords';
import { Door } from '../base/Door';
import { type Form, withForm } from '../base/form';
import { languageOf } from '../base/languages';
import { PAGE_POLICY } from '../base/safeHeaders';
import { siteStyle } from '../base/siteStyle';
import { serverStore } from '../store/serverStore';
import { askingPage, type Link, lastPage } from './linkPages';
import { accountOfLink, type Purpose, spendLink } from './linkTokens';

const door = new Door();

/** The address of such a page opens an account, so no other site is told of it. */
const PAGE_HEADERS = { 'Content-Security-Policy': PAGE_POLICY, 'Referrer-Policy': 'no-referrer' };

const readLink = (form: Form, purpose: Purpose): Link => ({
  purpose,
  token: form.get('token') ?? '',
  language: languageOf(form.get('language')),
});

/** The pages behind the links in mails. Mail programs open links to look at them, so only a page's button changes anything. */
export const links = new Hono()
  .get('/site.css', (c) => c.body(siteStyle, 200, { 'Content-Type': 'text/css; charset=utf-8' }))
  .get('/verify', withForm, (c) => ask(c, readLink(c.var.form, 'verify')))
  .get('/reset', withForm, (c) => ask(c, readLink(c.var.form, 'reset')))
  .post('/verify', withForm, (c) => follow(c, readLink(c.var.form, 'verify')))
  .post('/reset', withForm, async (c) => {
    const [link, password] = [readLink(c.var.form, 'reset'), c.var.form.get('password') ?? ''];
    if (!isAllowedPassword(password)) return ask(c, link, true);
    const account = await ownerOf(link);
    if (!account) return dead(c, link);
    return follow(c, link, await door.pass([c], () => hashPassword(password), account.uid));
  });

const dead = (c: Context, link: Link) => c.html(lastPage(link, 'dead'), 410, PAGE_HEADERS);

const ownerOf = ({ token, purpose }: Link) => serverStore.transaction((run) => accountOfLink(run, token, purpose));

async function ask(c: Context, link: Link, isRefused = false): Promise<Response> {
  const account = await ownerOf(link);
  return account ? c.html(askingPage(link, account.address, isRefused), isRefused ? 422 : 200, PAGE_HEADERS) : dead(c, link);
}

/** Either link shows that the address is its reader's. */
async function follow(c: Context, link: Link, newPasswordHash?: string): Promise<Response> {
  const isDone = await serverStore.transaction(async (run) => {
    const account = await spendLink(run, link.token, link.purpose);
    if (!account) return false;
    await markVerified(run, account.uid);
    if (newPasswordHash) await changePassword(run, account.uid, newPasswordHash);
    return true;
  });
  return isDone ? c.html(lastPage(link, 'done'), 200, PAGE_HEADERS) : dead(c, link);
}
