import type { BrowserContext } from 'playwright';
import type { Progress, SignedIn } from './storeProgress';

type Past = { progress?: Progress; signedIn?: SignedIn; development?: boolean };

/** Stores a learner's past in a page of its own, so that the app's page has no history and none of its requests is used up. */
export async function prepareDevice(device: BrowserContext, app: URL, { progress, signedIn, development }: Past): Promise<void> {
  const page = await device.newPage();
  // Any file of the server will do, to get at what the browser keeps for its origin.
  await page.goto(new URL('data/localized.json', app).href);
  const ending = development ? 'ts' : 'js';
  // As a text, since the test runner would take the imports for its own.
  await page.evaluate(`(async () => {
    history.replaceState(null, '', ${JSON.stringify(app)});
    if (${app.searchParams.has('phone')}) await import('/test/phone.${ending}');
    await (await import('/test/storeProgress.${ending}')).storeProgress(${JSON.stringify(progress)}, ${JSON.stringify(signedIn)});
  })()`);
  await page.close();
}
