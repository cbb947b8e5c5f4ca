import { html } from 'lit-html';
import { cardImageTemplate } from '../../../templates/flashcard/cardImageTemplate';
import type { Card } from '../../models/Card';
import { markup } from '../../platform/cleanHtml';
import { CardType } from '../../utils/CardType';
import { ImageManager } from '../../utils/ImageManager';
import { STR } from '../../utils/STR';
import { CalloutBox } from '../CalloutBox';
import type { Face } from './Face';
import { FlashcardView } from './FlashcardView';

/** Memorizing with pictures. */
export class ImageFlashcardView extends FlashcardView {
  protected override prepareCard(card: Card): Face {
    const face = super.prepareCard(card);
    const address = ImageManager.prepareImage(card);
    const { licence } = card.attributes;
    const showCredit = licence ? (picture: HTMLElement) => this.showImageLicense(picture, licence) : undefined;
    return address ? { ...face, image: () => cardImageTemplate(address, showCredit) } : face;
  }

  showImageLicense(picture: HTMLElement, licence: string): void {
    const link = CardType.getLicenceLink(licence);
    if (link) CalloutBox.show({ target: picture, title: `${STR.imageBy}:`, content: html`${markup(link)}` });
  }

  /** The credit goes with the side that has the picture. */
  override refresh(): void {
    if (!this.side) CalloutBox.hide();
    super.refresh();
  }
}
