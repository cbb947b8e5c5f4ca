import { SecureStorage } from '@aparajita/capacitor-secure-storage';
import { keptTokens } from './keptTokens';
import { oneAtATime } from './oneAtATime';
import { shell } from './shell';

type Secrets = {
  /** Null when there is none. */
  get(name: string): Promise<string | null>;
  set(name: string, secret: string): Promise<void>;
  remove(name: string): Promise<void>;
};

/** The keychain of an iPhone; on Android encrypted with a key that the system's keystore does not give away. */
const ofPhone: Secrets = {
  get: (name) => SecureStorage.getItem(name),
  set: (name, secret) => SecureStorage.setItem(name, secret),
  remove: (name) => SecureStorage.removeItem(name),
};

const TOKEN_PREFIX = 'token:';
const texts = new Map<string, string>();

/** The companion site names the account at each load, and it need not be the one that this browser is signed in to. */
const ofFrame: Secrets = {
  get: async (name) => texts.get(name) ?? null,
  set: async (name, secret) => void texts.set(name, secret),
  remove: async (name) => void texts.delete(name),
};

/** Only a token of the server is kept over a reload. Each read asks for it anew, since another tab may have signed out. */
const ofBrowser: Secrets = {
  get: async (name) => texts.get(name) ?? keptTokens.get(name),
  async set(name, secret) {
    await ofBrowser.remove(name);
    if (!secret.startsWith(TOKEN_PREFIX) || !(await keptTokens.set(name, secret))) texts.set(name, secret);
  },
  async remove(name) {
    texts.delete(name);
    await keptTokens.remove(name);
  },
};

const queue = oneAtATime();

/** One at a time, so that a slow write does not land after the removal that followed it. */
function inTurn<T>(work: (place: Secrets) => Promise<T>): Promise<T> {
  return queue(() => work(shell.isNative() ? ofPhone : shell.isCompanionFrame() ? ofFrame : ofBrowser));
}

/** Passwords and tokens, by name. They belong nowhere else. */
export const secrets = {
  get: (name: string) => inTurn((place) => place.get(name)),
  set: (name: string, secret: string) => inTurn((place) => place.set(name, secret)),
  /** A browser keeps it for the life of the page, whatever it looks like. */
  setBriefly: (name: string, secret: string) => inTurn((place) => (place === ofBrowser ? ofFrame : place).set(name, secret)),
  remove: (name: string) => inTurn((place) => place.remove(name)),

  /** Does nothing unless `expected` is what is stored. An empty secret removes it. */
  replace: (name: string, expected: string, secret: string) =>
    inTurn(async (place) => {
      if ((await place.get(name)) === expected) await (secret ? place.set(name, secret) : place.remove(name));
    }),
};
