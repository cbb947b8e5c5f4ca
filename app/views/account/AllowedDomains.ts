import { isAccountRegistrationDomainLimited } from '../../utils/account/accountRules';
import { CONST } from '../../utils/constants/Constants';
import { Configuration } from '../../utils/courses/Configuration';
import { Device } from '../../utils/device/Device';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { proceedWithoutAccount } from './proceedWithoutAccount';

/** The server's list of e-mail domains, for an edition that admits only some. The form waits for it. */
export class AllowedDomains {
  list?: string[];
  isLoading = false;
  /** Stands in place of the form. */
  failure?: string;

  constructor(readonly onChange: () => void) {}

  /** A client's edition lets nobody past once it knows whom to admit. */
  mayProceedWithoutAccount = (): boolean => Device.isOnline() && !(Localization.LOCALIZED.B2B && this.list);

  readonly load = async (): Promise<void> => {
    if (!isAccountRegistrationDomainLimited()) return;
    this.failure = Device.isOnline() ? undefined : STR.needConnectionForThisPage;
    if (!this.failure && Localization.LOCALIZED.VALID_EMAIL_DOMAINS.length > 0) await this.#fetch().catch(() => this.#fail());
    this.isLoading = false;
    this.onChange();
  };

  async #fetch(): Promise<void> {
    const onWait = () => {
      this.isLoading = true;
      this.onChange();
    };
    this.list = (await Configuration.getConfigValue(CONST.CONFIG_KEY_EMAIL_DOMAINS, { onWait })).emailDomains;
  }

  #fail(): void {
    const mayProceed = this.mayProceedWithoutAccount();
    this.failure = mayProceed ? STR.thereIsAPb : STR.needConnectionForThisPage;
    if (mayProceed) void proceedWithoutAccount();
  }
}
