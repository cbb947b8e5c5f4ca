import type { DialogParams } from '../../utils/base/DialogParams';
import { STR } from '../../utils/localization/STR';
import { DialogBox } from '../shell/DialogBox';

export const agreesTo = async (question: DialogParams): Promise<boolean> =>
  (await DialogBox.show({ btnOK: STR.Yes, btnNO: STR.No, ...question })) === 'ok';

/** Then leads to the first empty field that the form has marked, which may be far from its Save button. */
export async function askForRequiredFields(form: HTMLElement): Promise<void> {
  await DialogBox.show({ title: STR.FillRequiredFields, btnOK: STR.Close });
  [...form.querySelectorAll<HTMLTextAreaElement>('.mandatory_field')].find(({ value }) => !value)?.focus();
}
