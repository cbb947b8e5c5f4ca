import { SecureStorage } from '@aparajita/capacitor-secure-storage';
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

const texts = new Map<string, string>();

/** A browser has no such place, and whatever it stores is there for everyone to read: secrets end with the page. */
const ofPage: Secrets = {
  get: async (name) => texts.get(name) ?? null,
  set: async (name, secret) => void texts.set(name, secret),
  remove: async (name) => void texts.delete(name),
};

const here = () => (shell.isNative() ? ofPhone : ofPage);

/** Passwords and tokens, by name. They belong nowhere else. */
export const secrets: Secrets = {
  get: (name) => here().get(name),
  set: (name, secret) => here().set(name, secret),
  remove: (name) => here().remove(name),
};
