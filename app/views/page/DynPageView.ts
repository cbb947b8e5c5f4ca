/*
 * Fetches a page's markup from the server, fills in its placeholders and draws it with the tap
 * handling of TextView. The loading screen shows until the text is ready, and the card rows are
 * loaded last because they work on the drawn element. A path without an address ends at the
 * missing page, with no request made.
 */
import { dynPageTemplate } from '../../../templates/page/dynPageTemplate';
import { missingPageTemplate } from '../../../templates/page/missingPageTemplate';
import { loadingTemplate } from '../../../templates/shell/loadingTemplate';
import { STR } from '../../utils/localization/STR';
import { DAOProxy } from '../../utils/placeholders/DAOProxy';
import { remotePageAddress } from './remotePageAddress';
import { TextView } from './TextView';

const LONGEST_FETCH_MS = 10_000;

/** A page from the server, which links and notifications name by its path. */
export class DynPageView extends TextView<{ url: string }> {
  static override readonly panel = 'dynpage';

  /** Rejects when the page does not come: the page manager then offers to try again. */
  async prepare(): Promise<void> {
    this.renderHeader({ title: STR.AppName });
    const address = remotePageAddress(this.options.url);
    if (!address) return this.draw(missingPageTemplate());
    this.draw(loadingTemplate());
    const contentHtml = await DAOProxy.replaceHTMLByValuePromise(await loadRemoteHtmlContent(address));
    this.draw(dynPageTemplate(contentHtml, this.onTap));
    await this.cardRows.load(this.el);
  }
}

async function loadRemoteHtmlContent(address: string): Promise<string> {
  try {
    const response = await fetch(address, { signal: AbortSignal.timeout(LONGEST_FETCH_MS) });
    // fetch resolves for a status such as 404 too, so this turns it into a failure.
    if (!response.ok) throw new Error(`status ${response.status}`);
    // Awaited here so that a body that breaks off or exceeds the time limit also reaches the
    // catch.
    return await response.text();
  } catch (cause) {
    throw new Error(`Error while loading : ${address} (${cause})`, { cause });
  }
}
