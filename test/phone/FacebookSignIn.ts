/*
 * Holds a token between `logIn` and `logOut`, which the profile requires; login, sharing and
 * inviting go through the same simulated dialog.
 */
import type { FacebookSignInPlugin } from '../../app/platform/facebookSignIn';
import { failure } from './parts/failure';
import { learner } from './parts/learner';

let token: string | undefined;

async function showDialog() {
  if (!learner.agrees) throw failure('cancelled');
}

export default {
  async logIn() {
    // A refusal throws here, so the token of an earlier login stays.
    await showDialog();
    token = 'simulated-token';
  },

  async logOut() {
    token = undefined;
  },

  getAccessToken: async () => ({ token }),

  async getProfile() {
    if (!token) throw new Error('Nobody is logged in.');
    return { id: 'simulated-user', firstName: 'Ana', email: 'ana@example.org' };
  },

  share: showDialog,
  invite: showDialog,
  setEventLogging: async () => {},
} satisfies FacebookSignInPlugin;
