import { phonePlugin, UnavailableError } from './phonePlugin';
import { shell } from './shell';

export type AppleCredential = {
  /** Stays the same for a person. */
  user: string;
  /** The proof that a server checks: a secret, not for logs. */
  identityToken: string;
  /** These two come only at a person's first sign-in. */
  email?: string;
  givenName?: string;
};

/** What an iPhone shell's native side has to offer. */
export interface AppleSignInPlugin {
  /** Asks for name and e-mail address. Rejects with the code "cancelled" when the learner backs out. */
  signIn(): Promise<AppleCredential>;
}

const plugin = phonePlugin<AppleSignInPlugin>('AppleSignIn');

export const appleSignIn = {
  isAvailable: () => shell.platform() === 'ios' && plugin.isAvailable(),
  signIn: (): Promise<AppleCredential> =>
    appleSignIn.isAvailable() ? plugin.signIn() : Promise.reject(new UnavailableError('AppleSignIn')),
};
