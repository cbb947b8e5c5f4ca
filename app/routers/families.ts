import { whenIdle } from '../platform/whenIdle';
import { Logger } from '../utils/base/Logger';
import { Device } from '../utils/device/Device';
import type { RouteArguments } from './compileRoute';
import { handlers as home } from './handlers/home';
import type { Family, HandlerName, Route } from './routes';

type Handler = (...args: RouteArguments) => void;

/** What `handlers/<family>.ts` exports as `handlers`. Each opens the screen of its route. */
export type Handlers<Of extends Family = Family> = Record<HandlerName<Of>, Handler>;
type SomeHandlers = Partial<Handlers>;

/** Each file becomes a chunk, with the screens and the sheet that it imports. */
const chunks = import.meta.glob<{ handlers: SomeHandlers }>(['./handlers/*.ts', '!./handlers/home.ts', '!./handlers/*.test.ts']);

const fileOf = (family: Family) => `./handlers/${family}.ts`;

const loaded = new Map<string, SomeHandlers>([[fileOf('home'), home]]);

async function loadFile(file: string): Promise<void> {
  if (!loaded.has(file)) loaded.set(file, (await chunks[file]!()).handlers);
}

/** The families of screens. Home comes with the page, each of the others when it is asked for. */
export const families = {
  isReady: (family: Family): boolean => loaded.has(fileOf(family)),

  load: (family: Family): Promise<void> => loadFile(fileOf(family)),

  /** The route's family has to be ready. */
  run: ({ family, name, args }: Route): void => loaded.get(fileOf(family))![name]!(...args),

  /** Fetches what is still missing, so that every screen opens when the network is gone. */
  async loadWhileIdle(): Promise<void> {
    for (const file of Object.keys(chunks)) {
      await whenIdle();
      // Some browsers never ask again for a file that has failed once. A phone has the files in the app.
      if (!Device.isOnline() && !Device.isNativeShell) return;
      await loadFile(file).catch((error) => Logger.debug(`${file} could not be loaded in advance: ${error}`));
    }
  },
};
