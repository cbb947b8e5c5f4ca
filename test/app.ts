import { chromium, type Page } from 'playwright';
import { afterAll, expect, inject, onTestFinished } from 'vitest';
import { findBrowser } from '../scripts/browser.mjs';
import { tokenFor } from './addAccount';
import { prepareDevice } from './prepareDevice';
import { type Server, serveSite } from './site';
import type { Progress } from './storeProgress';

export type Options = {
  /** What follows the page's name: a query, a hash. */
  path?: string;
  /** Opens the page on a simulated phone. */
  phone?: 'android' | 'ios';
  size?: keyof typeof sizes;
  dark?: boolean;
  /** The browser's language. */
  language?: string;
  /** What the learner has done on this device before. */
  progress?: Progress;
  /** The device is signed in, and has not synced yet. The account is made unless it exists. Not with `development`. */
  account?: { email: string; password: string };
  /** A phone's very first start, which is in the wizard. All others begin at home. */
  firstStart?: boolean;
  /** Opens the sources in place of the build, for a road that has to reach into a module. Hundreds of requests: slow. */
  development?: boolean;
  /** Another server than the one that all roads share. */
  address?: string;
  /** Runs before the page loads: the place to make something fail. */
  before?: (page: Page) => Promise<unknown>;
  /** The first-use tips show. Other roads go without: a bubble may lie over what they tap. */
  tips?: boolean;
  /** The errors that the test has asked for. */
  expectedErrors?: RegExp;
};

const sizes = { phone: { width: 390, height: 844 }, wide: { width: 1280, height: 800 } };
/** Of the servers that tests have started, by address. */
const dataFolders = new Map<string, string>();
const browser = await chromium.launch({ executablePath: findBrowser() });
afterAll(() => browser.close());

/** The browser's own note of a request that was under way when a road took the network. No fault of the app. */
const CUT_OFF = /^Failed to load resource: net::ERR_INTERNET_DISCONNECTED/;

/** Opens the app on a device of its own, with nothing stored but `progress` and `account`. What the page reports as an error fails the test. */
export async function openApp(options: Options = {}): Promise<Page> {
  const { path = '', phone, size = 'phone', dark = false, language = 'en', development, progress, account } = options;
  const address = options.address ?? inject(development ? 'developmentAddress' : 'address');
  const context = await browser.newContext({ viewport: sizes[size], colorScheme: dark ? 'dark' : 'light', locale: language });
  const page = await context.newPage();
  if (!options.tips) await context.addInitScript(`try { localStorage['ZORV.TUTORIAL.activated'] ??= 'false' } catch {}`);
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(error.stack ?? error.message));
  page.on('console', (message) => message.type() === 'error' && errors.push(`${message.text()} ${message.location().url}`));
  onTestFinished(async () => {
    await context.close();
    expect(errors.filter((error) => !CUT_OFF.test(error) && !options.expectedErrors?.test(error))).toEqual([]);
  });

  const url = new URL(path, phone ? `${address}phone.html` : address);
  if (phone) url.searchParams.set('phone', phone);
  if (phone && !options.firstStart) await context.addInitScript(passWizardBy);
  await options.before?.(page);
  const dataFolder = dataFolders.get(address) ?? inject('dataFolder');
  const signedIn = account && { email: account.email, token: await tokenFor(dataFolder, account.email, account.password) };
  if (progress || signedIn)
    await prepareDevice(context, url, { progress, signedIn, development: address === inject('developmentAddress') });
  await page.goto(url.href);
  return page;
}

/** As for the stores' screenshots: that changes nothing else about a first start. */
function passWizardBy(): void {
  if (location.pathname.endsWith('phone.html')) localStorage.setItem('taking-screenshots', 'true');
}

/** A server for this test alone, with these environment variables. With the PORT and DATA_FOLDER of a stopped one, that one comes back. */
export async function startServer(settings?: Record<string, string>): Promise<Server> {
  const server = await serveSite(inject('site'), settings);
  onTestFinished(server.stop);
  dataFolders.set(server.address, server.dataFolder);
  return server;
}
