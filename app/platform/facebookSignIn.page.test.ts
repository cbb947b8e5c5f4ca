import { expect, it, vi } from 'vitest';
import { facebookSignIn } from './facebookSignIn';
import { settings } from './settings';

/** Stands for Facebook's script: it answers in place of the one that the page asks for. */
function catchScripts(): string[] {
  const asked: string[] = [];
  vi.spyOn(document.head, 'appendChild').mockImplementation((node) => {
    asked.push(new URL((node as unknown as HTMLScriptElement).src).host);
    vi.stubGlobal('FB', { init() {}, getLoginStatus: (answer: (status: object) => void) => answer({ status: 'unknown' }) });
    node.dispatchEvent(new Event('load'));
    return node;
  });
  return asked;
}

it("a browser asks for Facebook's script only with an app id, and nobody being logged in is no failure", async () => {
  const asked = catchScripts();
  await expect(facebookSignIn.load()).rejects.toMatchObject({ code: 'unavailable' });
  expect(asked).toEqual([]);

  settings.facebookAppId = '1234';
  expect(await (await facebookSignIn.load()).getAccessToken()).toBeUndefined();
  expect(asked).toEqual(['connect.facebook.net']);
});
