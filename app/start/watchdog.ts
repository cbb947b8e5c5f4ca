import { clock } from '../platform/clock';
import { files } from '../platform/files/files';
import { splashScreen } from '../platform/splashScreen';
import { ZORV } from '../utils/base/ZORV';
import { Device } from '../utils/device/Device';
import { DialogBox } from '../views/shell/DialogBox';
import { retryStart, showStartFailure } from '../views/shell/startFailure';

const OPENING_LIMIT_MS = 30_000;
const ASK_SHELL_AFTER_MS = 6000;
const SHELL_ANSWER_MS = 2000;

let waitForDBLoad: ReturnType<typeof setTimeout> | undefined;

/** What has not come after half a minute may never come, and nothing would report it. The start goes on all the same. */
export function setPlaySafeMechanism(): void {
  waitForDBLoad ??= setTimeout(() => showStartFailure('slow', 'no answer in time'), OPENING_LIMIT_MS);
}

/** The start has ended, well or badly. */
export function clearPlaySafeMechanism(): void {
  clearTimeout(waitForDBLoad);
  waitForDBLoad = undefined;
}

/** WebKit ends the requests of a page that is left. Where that was in the middle of the start, the learner comes back to a failed one. */
export function startAnewWhenShownAgain(): void {
  const startAnew = ({ persisted }: PageTransitionEvent) => {
    if (!persisted) return;
    setPlaySafeMechanism();
    void retryStart();
  };
  addEventListener('pageshow', startAnew);
  // From then on a closed course is another tab's, and what the learner has typed here stays.
  void ZORV.course.when().then(() => removeEventListener('pageshow', startAnew));
}

/** An iPhone's shell can stop answering the page. The message is in English, since the strings may never have come. */
export async function detectShellNotResponding(): Promise<void> {
  if (!Device.isNativeShell || !Device.isIOS) return;
  await clock.wait(ASK_SHELL_AFTER_MS);
  // A refusal is an answer too.
  const answer = Promise.allSettled([files.exists('probe')]);
  if (await Promise.race([answer, clock.wait(SHELL_ANSWER_MS)])) return;
  const message = 'Sorry, it looks like the application has a problem. Please kill the app or restart your device.';
  void DialogBox.show({ message, btnOK: 'Ok' });
  await splashScreen.hide();
}
