import { Device } from '../../utils/device/Device';

const BLACK = 'black_bg';
/** The hand that puts the phone down must not wake it. */
const DEAF_MS = 1000;

let timer: ReturnType<typeof setTimeout> | undefined;

/** The key goes no further: it would work a control that cannot be seen. */
function wakeByKey(press: KeyboardEvent): void {
  press.preventDefault();
  sleepScreen.restore();
}

function listen(): void {
  // A click and not a touch, whose click would land on the control beneath.
  document.body.addEventListener('click', sleepScreen.restore);
  document.body.addEventListener('keydown', wakeByKey);
}

/** An iPhone starts the cards by itself only while the app is open: this keeps it open and dark for the night. */
export const sleepScreen = {
  isAvailable: (): boolean => Device.isIOS && Device.isNativeShell,

  fadeToBlack(): void {
    document.body.classList.add(BLACK);
    clearTimeout(timer);
    timer = setTimeout(listen, DEAF_MS);
  },

  restore(): void {
    clearTimeout(timer);
    document.body.removeEventListener('click', sleepScreen.restore);
    document.body.removeEventListener('keydown', wakeByKey);
    document.body.classList.remove(BLACK);
  },
};
