import { render } from 'lit-html';
import { startFailedTemplate } from '../../../templates/shell/startFailedTemplate';
import { canReload } from '../../platform/canReload';
import { splashScreen } from '../../platform/splashScreen';
import { Logger } from '../../utils/base/Logger';
import { ZORV } from '../../utils/base/ZORV';
import { Device } from '../../utils/device/Device';
import { FAQView } from './help/FAQView';

/** A file of the app is missing, the course does not open, the browser cannot run the app, or nothing answers. */
export type StartFailure = 'download' | 'database' | 'browser' | 'slow';

const page = () => document.getElementById('startFailure')!;

let shown: StartFailure | undefined;

/** The app cannot start: the learner reads why and what to do, in place of screens that would wait for ever. */
export function showStartFailure(failure: StartFailure, error: unknown): void {
  Logger.error(`The app could not start: ${error}`);
  // Later failures follow from the first one. That it takes long is no cause.
  if (!shown || shown === 'slow') shown = failure;
  render(
    startFailedTemplate(shown, () => location.reload(), Device.isNativeShell ? FAQView.openStartHelp : undefined),
    page(),
  );
  page().hidden = false;
  void splashScreen.hide();
}

/** Loads the page anew, unless the course opens first. The learner reads of a failure only if the server does not answer. */
export async function retryStart(): Promise<void> {
  page().hidden = true;
  const isReachable = await canReload();
  if (isReachable && !ZORV.isDbReady()) location.reload();
  else page().hidden = !shown;
}

/** It has started after all. */
export function hideStartFailure(): void {
  shown = undefined;
  page().hidden = true;
}
