import { Emitter } from '../platform/Emitter';

type LayoutEvents = { tabletLayout: void; smartphoneLayout: void; resize: void; orientationChange: void };

const matches = (query: string) => matchMedia(query).matches;

/** The layout for the size of the window. */
class LayoutDetector extends Emitter<LayoutEvents> {
  /** From 768 px on, there is room for a menu beside the panel. */
  get isTablet(): boolean {
    return matches('(min-width: 768px)');
  }

  /** Announces the layout now and with every change of the window, whether or not it is another one. */
  init(): void {
    addEventListener('resize', () => this.#announce('resize'), true);
    addEventListener('orientationchange', () => this.#announce('orientationChange'), true);
    this.#announce();
  }

  /** In pixels, as in the style sheets. */
  getDefaultFontSize(): number {
    return this.isTablet || matches('(min-height: 569px) and (min-width: 399px)') ? 19 : 15;
  }

  #announce(change?: 'resize' | 'orientationChange') {
    this.trigger(this.isTablet ? 'tabletLayout' : 'smartphoneLayout');
    if (change) this.trigger(change);
  }
}

export const MediaQuery = new LayoutDetector();
