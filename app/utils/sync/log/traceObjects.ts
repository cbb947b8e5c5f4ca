import { Logger } from '../../base/Logger';
import { UpdateUtils } from '../../courses/UpdateUtils';
import { DBDAOStats } from '../../database/DBDAOStats';
import { ImageManager } from '../../files/ImageManager';
import { SRS } from '../../learning/SRS';
import { Statistics } from '../../learning/Statistics';
import { SoundDownloader } from '../../sound/SoundDownloader';
import { BackgroundSynchronizer } from '../BackgroundSynchronizer';
import { logFormat } from './logFormat';
import { logRing } from './logRing';
import { toLogText } from './toLogText';

/** Arguments go into the log: add no object that is handed a password or a token, nor one that the log writes through. */
const TRACEABLE = new Map<string, object>(
  Object.entries({ BackgroundSynchronizer, DBDAOStats, ImageManager, SoundDownloader, SRS, Statistics, UpdateUtils }),
);

const wrappers = new WeakSet<object>();

/** `setting` is encoded JSON: by the name of an object, those of its functions whose calls are to be recorded. */
export function traceObjects(setting: string): void {
  for (const [objectName, names] of readSetting(setting)) {
    const object = TRACEABLE.get(objectName);
    if (!object) Logger.exception(`Unable to trace on ${objectName}`);
    else if (Array.isArray(names)) for (const name of names) trace(object, `${name}`, objectName);
  }
}

function readSetting(setting: string): [string, unknown][] {
  try {
    const parsed = JSON.parse(logFormat.decode(setting));
    return parsed instanceof Object ? Object.entries(parsed) : [];
  } catch {
    return [];
  }
}

function trace(object: object, name: string, objectName: string): void {
  const traced = Object.getOwnPropertyDescriptor(object, name)?.value;
  if (typeof traced !== 'function' || wrappers.has(traced)) return;
  const wrapper = (...args: unknown[]) => {
    logRing.record(`calling ${name} (${toLogText({ ...args })})`, objectName);
    return traced.apply(object, args);
  };
  wrappers.add(wrapper);
  Reflect.set(object, name, wrapper);
}
