import { phonePlugin } from './phonePlugin';

/** What a shell's native side has to offer. Each dialog rejects with the code "cancelled" when the learner backs out. */
export interface FacebookSignInPlugin {
  logIn(options: { permissions: string[] }): Promise<void>;
  logOut(): Promise<void>;
  /** There is a token while someone is logged in: a secret, not for logs. */
  getAccessToken(): Promise<{ token?: string }>;
  getProfile(): Promise<{ id: string; firstName: string; email?: string }>;
  share(options: { address: string }): Promise<void>;
  invite(options: { address: string }): Promise<void>;
  /** Off until the learner has consented. */
  setEventLogging(options: { enabled: boolean }): Promise<void>;
}

/** Not available in a browser: there it takes the provider's script, which the page's content policy keeps out. */
export const facebookSignIn = phonePlugin<FacebookSignInPlugin>('FacebookSignIn');
