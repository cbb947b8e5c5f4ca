import { html, type TemplateResult } from 'lit-html';
import { cardImageTemplate } from '../../../templates/commons/cardImageTemplate';
import { withPicture } from '../../../templates/commons/withPicture';
import type { Card } from '../../models/Card';
import { markup } from '../../platform/cleanHtml';
import { STR } from '../../utils/localization/STR';
import { CalloutBox } from '../shell/CalloutBox';
import type { Face } from './Face';
import type { CardScreenClass } from './FlashcardBase';

/** For a screen whose cards show their pictures. */
export function ImageFlashcardMixin<Screen extends CardScreenClass>(Base: Screen) {
  abstract class WithImages extends Base {
    protected override prepareCard(card: Card): Face {
      const face = super.prepareCard(card);
      if (!card.attributes.image) return face;
      const showCredit = card.isShowImage() ? (picture: HTMLElement) => this.showImageLicense(picture, card) : undefined;
      let picture: ReturnType<typeof withPicture> | undefined;
      const image = () => {
        // Not any earlier: whoever has switched pictures off is spared the download.
        picture ??= withPicture(card, (address) => cardImageTemplate(address, showCredit));
        return html`${picture}`;
      };
      return { ...face, image };
    }

    showImageLicense(picture: HTMLElement, card: Card): void {
      const link = card.getLicenceLink();
      if (link) CalloutBox.show({ target: picture, title: `${STR.imageBy}${STR.colon}`, content: html`${markup(link)}` });
    }

    /** The credit goes with the side that has the picture. */
    override draw(template: TemplateResult): void {
      if (!this.side) CalloutBox.hide();
      super.draw(template);
    }
  }
  return WithImages;
}
