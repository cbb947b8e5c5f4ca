import { failedTemplate } from '../../../templates/shell/failedTemplate';
import { loadingTemplate } from '../../../templates/shell/loadingTemplate';
import { STR } from '../../utils/localization/STR';
import { View } from './View';

type NotLoadedOptions = {
  /** Resolves when the attempt is over. If it went well, another view has taken over by then. */
  retry: () => Promise<void>;
};

/** Stands on the panel of a screen whose code could not be loaded. */
export class NotLoadedView extends View<NotLoadedOptions> {
  /** `panel` is not fixed here: the view stands in for many. */
  static for(panel: string, options: NotLoadedOptions): NotLoadedView {
    return new (class extends NotLoadedView {
      static override readonly panel = panel;
    })(options);
  }

  prepare(): void {
    this.renderHeader({ title: STR.AppName });
    this.#drawFailure();
  }

  #drawFailure(): void {
    this.draw(failedTemplate(() => void this.#retry()));
  }

  async #retry(): Promise<void> {
    // The button is about to go, and would take the focus with it.
    this.el.focus();
    this.draw(loadingTemplate());
    await this.options.retry();
    this.#drawFailure();
  }
}
