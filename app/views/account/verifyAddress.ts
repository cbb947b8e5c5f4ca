import { html } from 'lit-html';
import { AccountSetupBaseMixin } from '../../utils/account/AccountSetupBaseMixin';
import type { DialogParams } from '../../utils/base/DialogParams';
import { STR } from '../../utils/localization/STR';
import type { LoadingState } from './LoadingState';
import { failureText } from './Refusal';

/** START: not even the first check was answered. CHECKED: the address is unverified, and no mail has gone out yet. */
const STATE = { START: 0, CHECKED: 1, SENT: 2 };

type Step = { state: number; failure?: string };

/** Answers true once the owner has confirmed the address, and false when the learner closes the dialog. */
export async function verifyAddress(email: string, loading: LoadingState): Promise<boolean> {
  let step = await check(email, STATE.START);
  while (step) {
    const answer = await loading.ask(dialogFor(step, email));
    if (answer !== 'ok' && answer !== 'no') return false;
    loading.set();
    step = await (answer === 'ok' ? check : send)(email, step.state);
  }
  return true;
}

/** Answers no further step for a verified address. */
async function check(email: string, state: number): Promise<Step | undefined> {
  try {
    if (await AccountSetupBaseMixin.isEmailVerified(email)) return undefined;
  } catch (error) {
    return failed(state, error);
  }
  return state === STATE.SENT ? { state } : send(email, STATE.CHECKED);
}

const send = (email: string, state: number): Promise<Step> =>
  AccountSetupBaseMixin.sendEmailVerification(email).then(
    () => ({ state: STATE.SENT }),
    (error) => failed(state, error),
  );

const failed = (state: number, error: unknown): Step => ({
  state,
  failure: failureText(error, `${STR.emailVerificationError} (${state})`),
});

/** It names the address, so that a mistyped one is seen. */
const dialogFor = ({ state, failure }: Step, email: string): DialogParams => ({
  message: failure ?? STR.verificationEmailSent,
  content: html`<p class="account-address">${email}</p>`,
  showCloseButton: true,
  ...(state === STATE.START ? { btnOK: STR.btnRetryNow } : { btnOK: STR.proceed, btnNO: STR.resend }),
});
