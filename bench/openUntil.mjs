/**
 * Opens a page in a browser that does not know it yet. Answers the milliseconds until it draws what the selector names,
 * and the size of all scripts and sheets that came until then.
 * @param {import('playwright').Browser} browser
 * @param {string} address
 * @param {string} selector
 * @returns {Promise<{ ms: number, codeBytes: number }>}
 */
export async function openUntil(browser, address, selector) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, locale: 'en' });
  try {
    const page = await context.newPage();
    await page.addInitScript(watch, selector);
    const report = page.waitForEvent('console', (message) => message.text().startsWith('drawn '));
    await page.goto(address);
    return JSON.parse((await report).text().slice('drawn '.length));
  } finally {
    await context.close();
  }
}

/** Runs in the page, from its first moment on. @param {string} selector */
async function watch(selector) {
  const nextFrame = () => new Promise(requestAnimationFrame);
  while (!document.querySelector(selector)) await nextFrame();
  await nextFrame();
  const ms = performance.now();
  const files = /** @type {PerformanceResourceTiming[]} */ (performance.getEntriesByType('resource'));
  // The database engine is not ours.
  const code = files.filter(({ name }) => /\.(js|css)$/.test(name) && !/\/sql-wasm/.test(name));
  const codeBytes = code.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0);
  console.log(`drawn ${JSON.stringify({ ms, codeBytes })}`);
}
