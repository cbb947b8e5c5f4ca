/*
 * Holds one access token in memory: `login` sets it, `logout` clears it, and a profile is to be
 * had only in between.
 */
import type { FacebookLoginPlugin } from '@capacitor-community/facebook-login';
import { learner } from './parts/learner';

let accessToken: { token: string } | null = null;

export default {
  /** To back out is no failure. */
  async login() {
    // A refusal resolves with null and also drops the token of an earlier login.
    accessToken = learner.agrees ? { token: learner.providerToken } : null;
    return { accessToken };
  },

  async logout() {
    accessToken = null;
  },

  getCurrentAccessToken: async () => ({ accessToken }),

  async getProfile<Profile>() {
    if (!accessToken) throw new Error('Nobody is logged in.');
    return { id: 'simulated-user', first_name: 'Ana', email: 'ana@example.org' } as Profile;
  },

  setAutoLogAppEventsEnabled: async () => {},
} satisfies Partial<FacebookLoginPlugin>;
