import type { AppleSignInPlugin, SignInResult, SignInScope } from '@capawesome/capacitor-apple-sign-in';
import { phonePlugin, UnavailableError } from './phonePlugin';
import { shell } from './shell';

const plugin = phonePlugin<AppleSignInPlugin>('AppleSignIn');

const SCOPES = ['FULL_NAME', 'EMAIL'] satisfies `${SignInScope}`[] as SignInScope[];

export const appleSignIn = {
  isAvailable: () => shell.platform() === 'ios' && plugin.isAvailable(),

  /** Name and address come only at a person's first sign-in. `idToken` is a secret. Rejects when the learner backs out. */
  signIn: (): Promise<SignInResult> =>
    appleSignIn.isAvailable() ? plugin.signIn({ scopes: SCOPES }) : Promise.reject(new UnavailableError('AppleSignIn')),
};
