import { CONST } from '../../constants/Constants';
import { Device } from '../../device/Device';
import { CachedVariable } from '../../variables/CachedVariable';
import { installLogHooks } from './installLogHooks';
import { logRing } from './logRing';
import { traceObjects } from './traceObjects';

let seen: { size: number; traced: string } | undefined;

/** Begins the log anew when its size or what it traces has changed. With no size the hooks stay, and record nothing. */
export function followLogSettings(): void {
  const [size, traced] = [logRing.size(), `${CachedVariable.get(CONST.VARIABLE.TRACED_OBJECTS) ?? ''}`];
  if (size === seen?.size && traced === seen.traced) return;
  seen = { size, traced };
  if (!size) return;
  logRing.record(Device.isNativeShell && Device.generatedUuid ? `start logging ${Device.generatedUuid}` : 'start logging', 'start');
  installLogHooks();
  traceObjects(traced);
}
