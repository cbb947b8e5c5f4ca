/*
 * Simulates the sign-in dialog: a learner who does not agree cancels it, one who agrees gets a
 * user and tokens.
 */
import type { AppleSignInPlugin } from '@capawesome/capacitor-apple-sign-in';
import { failure } from './parts/failure';
import { learner } from './parts/learner';

/**
 * Email and given name come only with the first completed sign-in after loading; later ones get
 * null.
 */
let isKnown = false;

export default {
  async signIn() {
    if (!learner.agrees) throw failure('SIGN_IN_CANCELED');
    const person = isKnown ? { email: null, givenName: null } : { email: 'ana@example.org', givenName: 'Ana' };
    isKnown = true;
    return { user: 'simulated-user', idToken: learner.providerToken, authorizationCode: 'simulated-code', familyName: null, ...person };
  },
} satisfies Partial<AppleSignInPlugin>;
