import type { AppleSignInPlugin } from '../../app/platform/appleSignIn';
import { failure } from './parts/failure';
import { learner } from './parts/learner';

let isKnown = false;

export default {
  async signIn() {
    if (!learner.agrees) throw failure('cancelled');
    const person = isKnown ? {} : { email: 'ana@example.org', givenName: 'Ana' };
    isKnown = true;
    return { user: 'simulated-user', identityToken: 'simulated-token', ...person };
  },
} satisfies AppleSignInPlugin;
