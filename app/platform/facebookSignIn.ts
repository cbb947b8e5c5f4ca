import type { FacebookLoginPlugin } from '@capacitor-community/facebook-login';
import { clock } from './clock';
import { phonePlugin, UnavailableError } from './phonePlugin';
import { settings } from './settings';
import { shell } from './shell';

/** The browser's version never says that its script was not loaded. */
const SCRIPT_LIMIT_MS = 30_000;

type Profile = { email?: string; first_name?: string };

/** Tokens are secrets, not for logs. */
export type FacebookSignIn = {
  /** Answers the access token. Rejects when the learner backs out. */
  logIn(permissions: string[]): Promise<string>;
  logOut(): Promise<void>;
  /** There is one while someone is logged in. */
  getAccessToken(): Promise<string | undefined>;
  getProfile(): Promise<Profile>;
  enableEventLogging(): Promise<void>;
};

const native = phonePlugin<FacebookLoginPlugin>('FacebookLogin');

async function inBrowser(): Promise<FacebookLoginPlugin> {
  // The package's entry would register the plugin a second time, which Capacitor refuses.
  const { FacebookLoginWeb } = await import('@capacitor-community/facebook-login/dist/esm/web');
  const plugin = new FacebookLoginWeb();
  const tooLate = clock.wait(SCRIPT_LIMIT_MS).then(() => Promise.reject(new UnavailableError('FacebookLogin')));
  await Promise.race([plugin.initialize({ appId: settings.facebookAppId, autoLogAppEvents: false }), tooLate]);
  return plugin;
}

const signInOn = (plugin: FacebookLoginPlugin): FacebookSignIn => ({
  async logIn(permissions) {
    // An iPhone's limited login gives a token that the server cannot have confirmed.
    const answer = await plugin.login({ permissions, tracking: 'enabled' });
    if (!answer?.accessToken) throw new Error('cancelled');
    return answer.accessToken.token;
  },
  logOut: () => plugin.logout(),
  getAccessToken: () =>
    plugin.getCurrentAccessToken().then(
      (answer) => answer?.accessToken?.token,
      // So the browser's version says that nobody is logged in.
      (refusal) => (refusal?.accessToken ? undefined : Promise.reject(refusal)),
    ),
  getProfile: () => plugin.getProfile<Profile>({ fields: ['id', 'email', 'first_name'] }),
  enableEventLogging: () => plugin.setAutoLogAppEventsEnabled({ enabled: true }),
});

export const facebookSignIn = {
  isNative: native.isAvailable,

  /** A browser fetches Facebook's script now, and only with an app id in the settings. */
  async load(): Promise<FacebookSignIn> {
    if (native.isAvailable()) return signInOn(native);
    if (shell.isNative() || !settings.facebookAppId) throw new UnavailableError('FacebookLogin');
    return signInOn(await inBrowser());
  },
};
