import { Emitter } from '../../platform/Emitter';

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
    addEventListener('resize', () => this.onResize(), true);
    addEventListener('orientationchange', () => this.onOrientationChange(), true);
    this.isTabletLayout();
  }

  /** In pixels, as in the style sheets. */
  getDefaultFontSize(): number {
    return this.isTablet || matches('(min-height: 569px) and (min-width: 399px)') ? 19 : 15;
  }

  /** Announces the layout as well. */
  isTabletLayout(): boolean {
    if (this.isTablet) this.tabletSpecific();
    else this.smartphoneSpecific();
    return this.isTablet;
  }

  onResize(): void {
    this.isTabletLayout();
    this.trigger('resize');
  }

  onOrientationChange(): void {
    this.isTabletLayout();
    this.trigger('orientationChange');
  }

  tabletSpecific = (): void => this.trigger('tabletLayout');
  smartphoneSpecific = (): void => this.trigger('smartphoneLayout');
}

export const MediaQuery = new LayoutDetector();
