/*
 * Runs the plugin's two hooks by hand, without a Vite build, and reads single rules out of the
 * policy that it writes into a page. The settings are given as stubbed environment variables.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { contentPolicy } from './contentPolicy.mjs';

afterEach(() => vi.unstubAllEnvs());

/**
 * The settings are read anew at each call, so a variable stubbed between two calls shows in the
 * second.
 */
async function rule(name: string): Promise<string | undefined> {
  const { configResolved, transformIndexHtml } = contentPolicy() as unknown as {
    configResolved(config: object): Promise<void>;
    transformIndexHtml: { handler(html: string, page: object): string };
  };
  await configResolved({ command: 'build', mode: 'production', root: process.cwd() });
  // Takes the text after the rule's name up to the next semicolon, or undefined if the page got no
  // such rule.
  return new RegExp(`${name} ([^;]*)`).exec(transformIndexHtml.handler('<meta charset="utf-8" />', { path: '/index.html' }))?.[1];
}

it("admits the hosts of the settings, and the analytics tag and Facebook's script only while they have an id", async () => {
  vi.stubEnv('VITE_SYNC_HOST', 'https://sync.example/v1');
  vi.stubEnv('VITE_ANALYTICS_SCRIPT', 'https://tag.example/js');
  vi.stubEnv('VITE_ANALYTICS_COLLECTOR', 'https://count.example');
  // Only the origin is admitted: the path /v1 is gone. The collector is left out as there is no id
  // yet.
  expect(await rule('connect-src')).toBe(`'self' https://sync.example`);
  expect(await rule('script-src')).toBe(`'self' 'wasm-unsafe-eval'`);

  vi.stubEnv('VITE_ANALYTICS_ID', 'G-1');
  expect(await rule('connect-src')).toBe(`'self' https://sync.example https://count.example`);
  expect(await rule('script-src')).toBe(`'self' 'wasm-unsafe-eval' https://tag.example/js`);

  vi.stubEnv('VITE_FACEBOOK_APP_ID', '1234');
  expect(await rule('script-src')).toContain(' https://connect.facebook.net');
}, 30_000);
