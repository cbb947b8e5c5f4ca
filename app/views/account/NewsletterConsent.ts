import { Logger } from '../../utils/base/Logger';
import { UI } from '../../utils/base/UI';
import { CONST } from '../../utils/constants/Constants';
import { LocalParams } from '../../utils/device/LocalParams';
import { STR } from '../../utils/localization/STR';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { VariableScope } from '../../utils/variables/VariableScope';

const KEY = CONST.PARAM_NEWSLETTER_CONSENT;

/** The newsletter box of one account form. */
export class NewsletterConsent {
  isGiven = LocalParams.getParam(KEY) === true;
  isHighlighted = false;
  #warnings = 0;

  /** The variable is for the server, which has to know whether it may send mails. */
  change(isGiven: boolean): void {
    this.isGiven = isGiven;
    if (isGiven) this.isHighlighted = false;
    LocalParams.setParam(KEY, isGiven);
    CachedVariable.set(KEY, isGiven, VariableScope.USER_SCOPE).catch((error) => Logger.error(`The consent was not stored: ${error}`));
  }

  /** Without consent the first press only warns, and later ones go on. */
  letsPass(): boolean {
    if (this.isGiven || this.#warnings++ > 0) return true;
    this.isHighlighted = true;
    void UI.sheet({ title: STR.termsOfUseCaption, message: { key: 'warnAboutUncheckedNewsletter' }, btnOK: 'OK' });
    return false;
  }
}
