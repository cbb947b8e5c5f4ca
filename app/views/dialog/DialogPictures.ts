import type { Card } from '../../models/Card';
import { ImageManager } from '../../utils/files/ImageManager';

/** The scene opens with its first line, and the last picture stays a moment when the dialog is over. */
const FIRST_PICTURE_AFTER_MS = 1000;

const STAND_IN = 'images/dialog-dummy.png';

export type Picture = { address: string; creditHtml: string | null };

/** Has the device fetch a line's picture before it is needed. */
export function prefetchPicture(line: Card | undefined): void {
  if (!line) return;
  void ImageManager.getCachedLocationAsync(line).then((address) => {
    if (address) new Image().src = address;
  });
}

/** The picture of a dialog's scene. It stays until a line brings another. */
export class DialogPictures {
  shown?: Picture;
  #shownFor?: Card;
  #index?: number;
  #timer?: ReturnType<typeof setTimeout>;

  constructor(readonly onChange: () => void) {}

  follow(lines: Card[], index: number): void {
    if (index === this.#index) return;
    this.stop();
    this.#index = index;
    prefetchPicture(lines[index + 1]);
    const show = () => void this.#show(lines.slice(0, index + 1).findLast(({ attributes }) => attributes.image));
    if (index > 0) show();
    else this.#timer = setTimeout(show, FIRST_PICTURE_AFTER_MS);
  }

  /** For a picture that does not load. */
  showStandIn(): void {
    this.shown = { address: STAND_IN, creditHtml: null };
    this.onChange();
  }

  stop(): void {
    clearTimeout(this.#timer);
    this.#index = undefined;
  }

  async #show(line: Card | undefined): Promise<void> {
    if (!line || line === this.#shownFor) return;
    this.#shownFor = line;
    const address = ImageManager.prepareImage(line) ?? (await ImageManager.getCachedLocationAsync(line));
    // A later line may have brought its own meanwhile.
    if (line !== this.#shownFor) return;
    if (!address) return this.showStandIn();
    this.shown = { address, creditHtml: line.getLicenceLink() };
    this.onChange();
  }
}
