import { Logger } from '../../base/Logger';
import { UI } from '../../base/UI';
import { logRing } from './logRing';
import { toLogText } from './toLogText';

let isInstalled = false;

/** From now on errors, information and routes are recorded before they go their usual way. The hooks last as long as the page. */
export function installLogHooks(): void {
  if (isInstalled) return;
  isInstalled = true;
  const printError = console.error.bind(console);
  // Past the console's hook, which would record the line a second time.
  Logger.error = recording('LOGGER.error', printError);
  Logger.info = recording('LOGGER.info', Logger.info);
  console.error = recording('console.error', printError);
  addEventListener('error', recordUncaught);
  UI.on('routeHandled', ({ name, args }) => logRing.record(`navigate  (${toLogText(name)},${toLogText(args)})`, 'router'));
}

function recording<Line extends unknown[]>(topic: string, print: (...line: Line) => void) {
  return (...line: Line): void => {
    logRing.record(line[0], topic);
    print(...line);
  };
}

function recordUncaught({ message, filename, lineno, colno, error }: ErrorEvent): void {
  // The source may be the page itself, whose query is a credential in the companion site's frame.
  const source = filename?.replace(/\?.*/, '');
  logRing.record(toLogText({ ...[message, source, lineno, colno, error] }), 'window.onerror');
}
