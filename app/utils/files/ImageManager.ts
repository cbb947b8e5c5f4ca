import { origin, settings } from '../../platform/settings';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { imageCache } from './imageCache';

/** What the picture of a card depends on. The `Card` model has it all. */
type CardWithImage = {
  id: number;
  attributes: { image?: string | null };
  isCreatedByUser(): boolean;
};

/** Where the pictures of cards are. One from the network is kept on the device once it was seen. */
export const ImageManager = {
  get skipCache(): boolean {
    return LocalParams.getParam('ZORV.imageCache.disactivated') === true || !Device.isCachedImagesEnabled();
  },

  /** The address of a picture that comes with the app. Any other has none yet: ask `getCachedLocationAsync`. */
  prepareImage({ attributes: { image } }: CardWithImage): string | undefined {
    return image && !image.startsWith('http') ? `data/assets/images/cardImg/${image}` : undefined;
  },

  /** The address to load any card's picture from. Undefined when it has none, or a phone cannot get the course's. */
  async getCachedLocationAsync(card: CardWithImage): Promise<string | undefined> {
    const { image } = card.attributes;
    if (!image?.startsWith('http')) return ImageManager.prepareImage(card);
    // The course's own photographs come in a size for phones, whatever their address.
    const url = card.isCreatedByUser() ? image : `${settings.imagesHost}raw/${card.id}/mobile.jpg`;
    if (ImageManager.skipCache || !canFetch(url)) return url;
    if (Device.isNativeShell && !card.isCreatedByUser()) return imageCache.keep(url);
    const copy = await imageCache.find(url);
    if (!copy) void imageCache.keep(url);
    return copy ?? url;
  },

  clearCache: imageCache.clear,
};

/** The page's content policy lets a browser show pictures from anywhere, but read them only from the app's own hosts. */
const canFetch = (url: string) => Device.isNativeShell || [`${origin}/`, settings.imagesHost].some((host) => url.startsWith(host));
