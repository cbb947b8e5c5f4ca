/*
 * Draws a page from two sources that load side by side, the news feed and the HTML of the
 * introduction. Whichever is ready first appears without the other, because both end in a `render`
 * of the fields as they are at that moment. A new call of `loadNews` sets the news back to loading
 * and tries again.
 */
import { zorvOnlineTemplate } from '../../../templates/companions/zorvOnlineTemplate';
import { clock } from '../../platform/clock';
import { Logger } from '../../utils/base/Logger';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { savedLanguage } from '../../utils/localization/savedLanguage';
import { DAOProxy } from '../../utils/placeholders/DAOProxy';
import { loadFeed, type NewsItem } from '../../utils/social/newsFeed';
import { facebookPageOpen } from '../page/outsideTaps';
import { View } from '../shell/View';

/** A try that fails at once would look as if nothing had happened. */
const FAILURE_AFTER_MS = 500;

/** The news of the app's makers, below an introduction. */
export class ZorvOnlineView extends View {
  static override readonly panel = 'zorvOnline';

  readonly language = savedLanguage.get() || `${Localization.getLoadedTranslationLang()}`;
  introHtml = '';
  news: NewsItem[] | 'loading' | 'failed' = 'loading';

  async prepare(): Promise<void> {
    this.renderHeader({ title: STR.ZorvOnline });
    // Not awaited, so a slow feed does not hold back the introduction; `loadNews` catches the
    // feed's errors itself.
    void this.loadNews();
    this.introHtml = await DAOProxy.replaceHTMLByValuePromise(STR.ZorvOnlineMsg);
    this.render();
  }

  render(): void {
    this.draw(zorvOnlineTemplate(this));
  }

  readonly loadNews = async (): Promise<void> => {
    this.news = 'loading';
    this.render();
    try {
      this.news = await loadFeed(this.language);
    } catch (error) {
      Logger.debug(`The news could not be read: ${error}`);
      await clock.wait(FAILURE_AFTER_MS);
      this.news = 'failed';
    }
    this.render();
  };

  readonly onIntroTap = (event: Event): void => {
    // The tap may land on something inside the button, so the nearest enclosing match counts.
    const element = (event.target as Element).closest<HTMLElement>('.btn-facebook-page');
    if (element) facebookPageOpen({ event, element });
  };
}
