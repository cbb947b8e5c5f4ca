import { Emitter } from '../../platform/Emitter';
import { facebookSharing } from '../../platform/facebookSharing';
import { type FacebookSignIn, facebookSignIn } from '../../platform/facebookSignIn';
import { otherApps } from '../../platform/otherApps';
import { Logger } from '../base/Logger';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { SIGN_IN_FAILURE, SignInError, signInWithProof, type ThirdPartyAccount, type UserInfo } from './ThirdPartyAccount';

const { STATUS, LOGOUT, INTERRUPTED, PROFILE, TOKEN } = SIGN_IN_FAILURE;

type FacebookEvents = {
  /** Facebook's dialog is about to open. */
  'user-flow-started': void;
  /** The learner has agreed in it. The server's part is still to come. */
  'user-flow-finished': void;
};

/** What the plugin itself says stays out of the log, since it may hold a token. */
const failWith = (code: number, message: string) => (): never => {
  throw new SignInError(code, message);
};

class FacebookProvider extends Emitter<FacebookEvents> implements ThirdPartyAccount {
  /** Undefined until something has needed it. */
  #plugin?: FacebookSignIn;
  #userInfo: UserInfo = { email: '', firstName: '' };

  async login(): Promise<boolean> {
    const noStatus = failWith(STATUS, 'Error getting login status');
    const plugin = await this.#setupPlugin().catch(noStatus);
    // So that another person can be chosen. In a browser a log-out loads Facebook's page, which the companion frame refuses.
    if ((await plugin.getAccessToken().catch(noStatus)) && Device.isNativeShell)
      await plugin.logOut().catch(failWith(LOGOUT, 'Error logging out'));

    this.trigger('user-flow-started');
    const token = await plugin.logIn(['public_profile', 'email']).catch(failWith(INTERRUPTED, 'Error: user interrupted login'));
    this.trigger('user-flow-finished');

    const profile = await plugin.getProfile().catch(failWith(PROFILE, 'Error: getting personal info'));
    if (!token) throw new SignInError(TOKEN, 'Error: getting access token');
    const { email, isNew } = await signInWithProof({ type: 'facebook', token }, CONST.AUTH_METHOD.FACEBOOK, profile.email ?? '');
    this.#userInfo = { email, firstName: profile.first_name ?? '' };
    return isNew;
  }

  getUserInfo = (): UserInfo => this.#userInfo;

  /** Never rejects. */
  async logout(): Promise<void> {
    if (await this.getLoginStatus().catch(() => false)) await this.#plugin?.logOut().catch(() => {});
  }

  /** Neither sets the plugin up. */
  getLoginStatus = async (): Promise<boolean> => !!(await this.getAccessToken());
  getAccessToken = async (): Promise<string | undefined> => this.#plugin?.getAccessToken();

  /** Only after the learner's consent; the device remembers a success. Do not wait for it: Android's plugin never answers. */
  async enableAutoLogsAppEvents(): Promise<void> {
    if (!facebookSignIn.isNative()) return;
    try {
      await (await this.#setupPlugin()).enableEventLogging();
      LocalParams.setParam(CONST.PARAM_DONE_FACEBOOK_GDPR_COMPLIANCE, true);
    } catch (error) {
      Logger.warn(`Facebook's logging stays off: ${error}`);
    }
  }

  /** Both reject when the learner backs out, and where the shell has no such dialog. */
  shareToFacebook = (options: { address: string }): Promise<void> => facebookSharing.share(options);
  inviteFriends = (options: { address: string }): Promise<void> => facebookSharing.invite(options);

  isNativeAppInstalled = (): Promise<boolean> => otherApps.canOpen(Device.isIOS ? 'fb://profile' : 'com.facebook.katana');

  async #setupPlugin(): Promise<FacebookSignIn> {
    this.#plugin ??= await facebookSignIn.load();
    return this.#plugin;
  }
}

export const FacebookAccount = new FacebookProvider();
