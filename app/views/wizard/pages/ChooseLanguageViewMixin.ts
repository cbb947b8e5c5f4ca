import { chooseLanguageTemplate } from '../../../../templates/wizard/chooseLanguageTemplate';
import { changeInterfaceLanguage } from '../../commons/changeInterfaceLanguage';
import { PageMixin } from '../PageMixin';

/** The choice of the interface language. The page itself is the first to speak it. */
export class ChooseLanguageViewMixin extends PageMixin {
  static override readonly marker = 'chooseLanguage';

  override render(): void {
    this.view.draw(chooseLanguageTemplate(this.view, (code) => void this.updateLangSettings(code)));
  }

  async updateLangSettings(code: string): Promise<void> {
    await changeInterfaceLanguage(code);
    if (this.view.hasEnded) return;
    this.render();
    // The mask has taken the focus.
    this.find('.selected-list button')?.focus();
  }
}
