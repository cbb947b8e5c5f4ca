import { Capacitor, type Plugin, registerPlugin } from '@capacitor/core';
import { shell } from './shell';

/** A browser, or a shell that was built without the plugin, was asked for something that it does not have. */
export class UnavailableError extends Error {
  readonly code = 'unavailable';
  constructor(facility: string) {
    super(`${facility} is not available here`);
  }
}

type Common<Events> = {
  isAvailable(): boolean;
  /** Answers the function that ends the listening. Without the plugin no event comes. */
  on<N extends keyof Events & string>(event: N, handler: (payload: Events[N]) => void): () => void;
};

/**
 * The native side of the plugin of that name. Without it every method rejects with `UnavailableError`.
 * Only the types are taken from a plugin's package: its stand-in for browsers would add weight, and some pretend success.
 */
export function phonePlugin<Methods, Events = object>(name: string): Omit<Methods, keyof Plugin> & Common<Events> {
  const native = registerPlugin<Plugin & Record<string, (options: unknown) => Promise<unknown>>>(name);
  const common: Common<Events> = {
    isAvailable: () => shell.isNative() && Capacitor.isPluginAvailable(name),
    on(event, handler) {
      const listener = common.isAvailable() ? native.addListener(event, handler) : undefined;
      return () => void listener?.then(({ remove }) => remove());
    },
  };
  const method = (key: string) => async (options: unknown) => {
    if (!common.isAvailable()) throw new UnavailableError(name);
    return native[key]!(options);
  };
  // With a `then` it would pass for a promise, and an async function that answers it would never end.
  const member = (key: string) => (key === 'then' ? undefined : (Reflect.get(common, key) ?? method(key)));
  return new Proxy(common as Methods & Common<Events>, { get: (_, key: string) => member(key) });
}

/** The `code` by which a plugin says why it failed. */
export const errorCode = (error: unknown): string | undefined => (error as { code?: string } | undefined)?.code;
