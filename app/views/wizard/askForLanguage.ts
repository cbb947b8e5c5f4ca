import { dropDownTemplate } from '../../../templates/shell/choiceTemplates';
import { CONST } from '../../utils/constants/Constants';
import { Localization } from '../../utils/localization/Localization';
import { fillText, STR } from '../../utils/localization/STR';
import { DynSTR } from '../../utils/placeholders/DynSTR';
import { changeInterfaceLanguage } from '../commons/changeInterfaceLanguage';
import { DialogBox } from '../shell/DialogBox';

const { BASE_LANGUAGE, SINGLE_TRANSLATION } = CONST.SWITCH_APPS;

/** The table of no language is written in English. */
export function interfaceLanguage(): string {
  const loaded = Localization.getLoadedTranslationLang()!;
  return loaded === SINGLE_TRANSLATION ? BASE_LANGUAGE : loaded;
}

/** Offers the course's interface languages in a dialog. Resolves when the one that was chosen is in use. */
export async function askForLanguage(message?: string): Promise<void> {
  const loaded = Localization.getLoadedTranslationLang()!;
  let chosen = Localization.isLangInSupportedTranslation(loaded) ? loaded : Localization.getFirstTranslationAvailable();
  const content = dropDownTemplate({
    id: 'dialog-translation-available',
    label: STR.chooseYourLanguageMsg,
    choices: DynSTR.getSupportedTranslationWithLabel().map(({ name, label = name }) => ({ name, label })),
    chosen,
    onChoose: (code) => (chosen = code),
  });
  const answer = await DialogBox.show({ title: STR.chooseYourLanguageMsg, message, content, btnNO: STR.Cancel });
  if (answer === 'ok' && chosen !== loaded) await changeInterfaceLanguage(chosen);
}

/** A language is not explained in itself. `spoken` is the interface language that the learner has come with. */
export async function checkIfForceChangeUITranslation(spoken = interfaceLanguage()): Promise<void> {
  const learned = Localization.LOCALIZED.LANGUAGE_ORIGINAL;
  if (Localization.isMonoLingual() || ![spoken, interfaceLanguage()].includes(learned)) return;
  const name = DynSTR.getOriginalLongLanguageName() ?? learned;
  await askForLanguage(fillText(STR.languageNotAvailableMsg, { LANG_UI: name, LANG: name }));
}
