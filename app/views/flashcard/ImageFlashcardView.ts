import { html } from 'lit-html';
import { cardImageTemplate } from '../../../templates/flashcard/cardImageTemplate';
import type { Card } from '../../models/Card';
import { markup } from '../../platform/cleanHtml';
import { ImageManager } from '../../utils/files/ImageManager';
import { STR } from '../../utils/localization/STR';
import { CalloutBox } from '../shell/CalloutBox';
import type { Face } from './Face';
import { FlashcardView } from './FlashcardView';

/** Memorizing with pictures. */
export class ImageFlashcardView extends FlashcardView {
  protected override prepareCard(card: Card): Face {
    const face = super.prepareCard(card);
    const address = ImageManager.prepareImage(card);
    const showCredit = card.isShowImage() ? (picture: HTMLElement) => this.showImageLicense(picture, card) : undefined;
    return address ? { ...face, image: () => cardImageTemplate(address, showCredit) } : face;
  }

  showImageLicense(picture: HTMLElement, card: Card): void {
    const link = card.getLicenceLink();
    if (link) CalloutBox.show({ target: picture, title: `${STR.imageBy}:`, content: html`${markup(link)}` });
  }

  /** The credit goes with the side that has the picture. */
  override refresh(): void {
    if (!this.side) CalloutBox.hide();
    super.refresh();
  }
}
