import type { Card } from '../../models/Card';
import { ImageManager } from '../../utils/files/ImageManager';

/** The scene opens with its first line, and the last picture stays a moment when the dialog is over. */
const FIRST_PICTURE_AFTER_MS = 1000;

const STAND_IN = 'images/dialog-dummy.png';

export type Picture = { address: string; creditHtml: string | null };

/** Has the browser fetch a line's picture before it is needed. */
export function prefetchPicture(line: Card | undefined): void {
  const address = line && ImageManager.prepareImage(line);
  if (address) new Image().src = address;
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
    const show = () => this.#show(lines.slice(0, index + 1).findLast(({ attributes }) => attributes.image));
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

  #show(line: Card | undefined): void {
    if (!line || line === this.#shownFor) return;
    this.#shownFor = line;
    this.shown = { address: ImageManager.prepareImage(line)!, creditHtml: line.getLicenceLink() };
    this.onChange();
  }
}
