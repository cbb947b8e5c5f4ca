import { isNotKept } from '../../platform/sql/DatabaseError';
import { STR } from '../../utils/localization/STR';
import { savedForms } from '../../utils/sync/savedForms';
import { DialogBox } from '../shell/DialogBox';

/**
 * Answers whether the learner's choice holds, and tells them when it does not.
 * One that only the browser did not keep stands in the open database, and that has been told already.
 */
export async function storeChoice(stored: Promise<void>): Promise<boolean> {
  try {
    await stored;
    savedForms.send();
    return true;
  } catch (error) {
    if (!isNotKept(error)) await DialogBox.show({ message: STR.settingNotStoredMsg });
    return isNotKept(error);
  }
}
