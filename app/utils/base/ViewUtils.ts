import { panels } from '../../platform/panels';
import { origin } from '../../platform/settings';
import { removeHtml } from './page';

const spacers = (block: Element) => block.querySelectorAll('.keyboardPaddingDiv');

export const ViewUtils = {
  /** A page transition runs; a second one must not start. */
  isChangingPage: panels.isChanging,

  /** Adds room at the end of the block, so that its content can scroll above the on-screen keyboard. */
  enlargeScrollForKeyboard(block: Element, keyboardHeight: number): void {
    if (spacers(block).length > 0) return;
    const spacer = document.createElement('div');
    spacer.className = 'keyboardPaddingDiv';
    spacer.style.paddingBottom = `${keyboardHeight}px`;
    block.append(spacer);
  },

  shrinkScrollAfterKeyboardHidden(block: Element): void {
    for (const spacer of spacers(block)) spacer.remove();
  },

  /** Quotes stay as they are: the result is for the text of an element, not for an attribute. */
  htmlEncode: (text: string): string =>
    text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;').replaceAll('\u00a0', '&nbsp;'),

  htmlDecode: removeHtml,

  eventFire: (element: Element, type: string): void => void element.dispatchEvent(new Event(type, { bubbles: true })),

  /** A turn later, when what is being drawn has its place. */
  scrollToElement: (element: Element): void => void setTimeout(() => element.scrollIntoView()),

  isHomePage: (url: string): boolean => url.includes('index') || url === `${origin}/`,

  hasScroll: (element: Element): boolean => element.scrollHeight > element.clientHeight,
};
