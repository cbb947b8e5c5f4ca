import { chromium, type Page } from 'playwright';
import { afterAll, expect, inject, onTestFinished } from 'vitest';
import { findBrowser } from '../scripts/browser.mjs';

export type Options = {
  /** What follows the page's name: a query, a hash. */
  path?: string;
  /** Opens the page on a simulated phone. */
  phone?: 'android' | 'ios';
  size?: keyof typeof sizes;
  dark?: boolean;
  /** The browser's language. */
  language?: string;
  /** Another server than the development server. */
  address?: string;
  /** Runs before the page loads: the place to make something fail. */
  before?: (page: Page) => Promise<unknown>;
  /** The errors that the test has asked for. */
  expectedErrors?: RegExp;
};

const sizes = { phone: { width: 390, height: 844 }, wide: { width: 1280, height: 800 } };
const browser = await chromium.launch({ executablePath: findBrowser() });
afterAll(() => browser.close());

/** Opens the app as a new learner would, with nothing stored yet. What the page reports as an error fails the test. */
export async function openApp(options: Options = {}): Promise<Page> {
  const { path = '', phone, size = 'phone', dark = false, language = 'en', address = inject('address') } = options;
  const context = await browser.newContext({ viewport: sizes[size], colorScheme: dark ? 'dark' : 'light', locale: language });
  const page = await context.newPage();
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(error.stack ?? error.message));
  page.on('console', (message) => message.type() === 'error' && errors.push(`${message.text()} ${message.location().url}`));
  onTestFinished(async () => {
    await context.close();
    expect(errors.filter((error) => !options.expectedErrors?.test(error))).toEqual([]);
  });

  const url = new URL(path, phone ? `${address}phone.html` : address);
  if (phone) url.searchParams.set('phone', phone);
  await options.before?.(page);
  await page.goto(url.href);
  return page;
}
