import { mask } from '../../platform/mask';
import { Logger } from '../../utils/base/Logger';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { changeTranslation } from '../../utils/native/changeTranslation';
import { DialogBox } from '../shell/DialogBox';

/** The learner has chosen an interface language. Answers whether it is in use; if not, the old one is, and the learner has been told. */
export async function changeInterfaceLanguage(code: string): Promise<boolean> {
  mask.busy(STR.whileLoadingCaption);
  try {
    await Localization.changeTranslationLanguage(code).finally(mask.idle);
  } catch (error) {
    Logger.warn(`The language stays as it was: ${error}`);
    await DialogBox.show({ title: STR.thereIsAPb, message: STR.languageNotLoadedMsg });
    return false;
  }
  void changeTranslation(code);
  return true;
}
