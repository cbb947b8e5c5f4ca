import { newsletter, type Subscription } from '../../utils/account/newsletter';
import { Util } from '../../utils/base/Util';
import { STR, type StringKey } from '../../utils/localization/STR';
import { DialogBox } from '../shell/DialogBox';
import type { Tap } from './pageTaps';

const messages: Record<Subscription, StringKey> = {
  subscribed: 'subscribeMailingOKMsg',
  listedAlready: 'subscribeAlreadyDoneMsg',
  failed: 'suscribeKOMsg',
};

/** The button of the newsletter form in a page. */
export async function subscribeML({ element }: Tap): Promise<void> {
  const form = element.closest('fieldset')!;
  const typed = (id: string) => form.querySelector<HTMLInputElement>(`#${id}`)?.value.trim() ?? '';
  const [email, firstName] = [typed('email').toLowerCase(), typed('fname')];
  if (!email || !firstName) return void DialogBox.show({ message: STR.FillRequiredFields });
  if (!Util.isValidEmail(email)) return void DialogBox.show({ message: STR.emailNotValid });

  form.disabled = true;
  const subscription = await newsletter.subscribeML(email, firstName);
  form.disabled = false;
  const message = `${STR[messages[subscription]]} (${email})`;
  if (subscription === 'subscribed') form.replaceChildren(Object.assign(document.createElement('b'), { textContent: message }));
  await DialogBox.show({ message });
}
