import type { KeyboardInfo, KeyboardPlugin } from '@capacitor/keyboard';
import { isField } from './isField';
import { phonePlugin } from './phonePlugin';

const plugin = phonePlugin<KeyboardPlugin, { keyboardDidShow: KeyboardInfo; keyboardDidHide: void }>('Keyboard');

/** The phone's keyboard on the screen. A browser makes room for it by itself, and tells nothing. */
export const softKeyboard = {
  onShow: (handler: (heightPx: number) => void) => plugin.on('keyboardDidShow', ({ keyboardHeight }) => handler(keyboardHeight)),
  /** After the tap that sends it away: a screen that moves under the finger would lose that tap. */
  onHide: (handler: () => void) => plugin.on('keyboardDidHide', () => afterTap(handler)),
  /** When no field has the focus any more, and the tap that took it is over. That much a browser tells of its keyboard, too. */
  onFieldLeft: (handler: () => void) =>
    document.addEventListener('focusout', ({ target }) => {
      if (isField(target)) requestAnimationFrame(() => afterTap(() => isField(document.activeElement) || handler()));
    }),
};

function afterTap(action: () => void): void {
  if (document.querySelector(':active')) requestAnimationFrame(() => afterTap(action));
  else action();
}
