import { dynPageTemplate } from '../../../templates/page/dynPageTemplate';
import { loadingTemplate } from '../../../templates/shell/loadingTemplate';
import { onParentMessage, tellParentPage } from '../../start/parentPage';
import { Logger } from '../../utils/base/Logger';
import { STR } from '../../utils/localization/STR';
import { DAOProxy } from '../../utils/placeholders/DAOProxy';
import { DialogBox } from '../shell/DialogBox';
import { TextView } from './TextView';

type Version = { title: string; content: string };

/** Shows each version of a text that the companion site pushes into its frame. */
export class LiveContentView extends TextView {
  static override readonly panel = 'page';

  #newest?: Version;
  #stopListening?: () => void;

  prepare(): void {
    this.renderHeader({ title: STR.AppName, left: 'none' });
    this.draw(loadingTemplate());
    this.#stopListening = onParentMessage(({ title, content }) => {
      if (typeof title === 'string' && typeof content === 'string') void this.#take({ title, content });
    });
    tellParentPage('listen-for-content');
  }

  override deactivate(): void {
    super.deactivate();
    this.#stopListening?.();
  }

  /** In English whatever the course, like all that is said to the site's authors. */
  override async beforeQuit(): Promise<boolean> {
    await DialogBox.show({ message: "Sorry, you can't exit this page" });
    return false;
  }

  async #take(version: Version): Promise<void> {
    if (version.title === this.#newest?.title && version.content === this.#newest.content) return Logger.info('ignore change');
    Logger.info('changed');
    this.#newest = version;
    const contentHtml = await DAOProxy.replaceHTMLByValuePromise(version.content);
    // A later version may have been filled sooner.
    if (version !== this.#newest) return;
    this.renderHeader({ title: version.title, left: 'none' });
    this.draw(dynPageTemplate(contentHtml, this.onTap));
    await this.cardRows.load(this.el);
  }
}
