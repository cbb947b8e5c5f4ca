import { clock } from './clock';

type PopUp = { name: string; width: number; height: number; patienceMs: number };

const BARE = 'toolbar=no,location=no,directories=no,status=no,menubar=no,scrollbars=no,resizable=no,copyhistory=no';
/** A window of another origin sends no event when it closes. */
const LOOK_EVERY_MS = 200;

/** Opens a bare window in the middle of the screen. True once it is closed; false if it is blocked, or still open after `patienceMs`. */
export async function showPopUp(address: string, { name, width, height, patienceMs }: PopUp): Promise<boolean> {
  const place = `width=${width},height=${height},left=${(screen.width - width) / 2},top=${(screen.height - height) / 2}`;
  const popUp = window.open(address, name, `${BARE},${place}`);
  const endMs = clock.now() + patienceMs;
  while (popUp && !popUp.closed && clock.now() < endMs) await clock.wait(LOOK_EVERY_MS);
  return popUp?.closed ?? false;
}
