import { settings } from '../../platform/settings';

/** What the picture of a card depends on. The `Card` model has it all. */
type CardWithImage = {
  id: number;
  attributes: { image?: string | null };
  isCreatedByUser(): boolean;
};

/** Where the pictures of cards are. */
export const ImageManager = {
  /** The address to load a card's picture from; undefined when it has none. */
  prepareImage(card: CardWithImage): string | undefined {
    const { image } = card.attributes;
    if (!image) return undefined;
    if (!image.startsWith('http')) return `data/assets/images/cardImg/${image}`;
    // The course's own photographs come in a size for phones, whatever their address.
    return card.isCreatedByUser() ? image : `${settings.imagesHost}raw/${card.id}/mobile.jpg`;
  },
};
