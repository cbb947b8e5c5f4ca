/*
 * Keeps one marked course and brings the active course into line with it. A change marks the
 * course, tries the switch and then sets the mark to whichever course is active, so a switch that
 * did not happen undoes itself on the page. `beforeNext` takes the same path for a mark that is
 * still ahead of the active course, and answers whether that course was reached.
 */
import { mixedChooseUILanguageOrAppTemplate } from '../../../../templates/wizard/mixedChooseUILanguageOrAppTemplate';
import { CONST } from '../../../utils/constants/Constants';
import { ContentDownloader } from '../../../utils/courses/ContentDownloader';
import { SwitchAppUtils } from '../../../utils/courses/SwitchAppUtils';
import { Device } from '../../../utils/device/Device';
import { Localization } from '../../../utils/localization/Localization';
import { STR } from '../../../utils/localization/STR';
import { DynSTR } from '../../../utils/placeholders/DynSTR';
import { DialogBox } from '../../shell/DialogBox';
import { askForLanguage, checkIfForceChangeUITranslation, interfaceLanguage } from '../askForLanguage';
import { canSwitchTo } from '../canSwitchTo';
import { PageMixin } from '../PageMixin';

const { SPANISH } = CONST.AVAILABLE_LANGUAGES;
const learned = () => Localization.LOCALIZED.LANGUAGE_ORIGINAL;

/** Who speaks the course's language has hardly come to learn it. */
function firstSelection(): string {
  // The device and the interface must both speak the learned language. An English course on an
  // English phone with an English interface starts with Spanish marked, if the build can switch to
  // it; with a French interface, English stays marked.
  const speaksIt = Localization.getNavigatorLang() === learned() && interfaceLanguage() === learned();
  return speaksIt && canSwitchTo(SPANISH) ? SPANISH : learned();
}

async function isOnDevice(course: string): Promise<boolean> {
  if (course === CONST.SWITCH_APPS.BASE_LANGUAGE) return true;
  const { CONTAINER_APP, HOSTED_APP, TRANSLATION_AVAILABLE } = await Localization.getLocalizedJSONFetchOnly(course);
  return CONTAINER_APP || HOSTED_APP || ContentDownloader.checkIfJSONContentExistsLocally(course, TRANSLATION_AVAILABLE);
}

/** An iPhone's first page: the language to learn, and behind a button the language of the interface. */
export class MixedChooseUILanguageOrAppViewMixin extends PageMixin {
  static override isActive = (content: string): boolean => /chooseAppLanguageToLearn|chooseLanguage/.test(content);

  /** The marked course. It is the active one, except at first and while a switch runs. */
  nextLanguage = firstSelection();

  get availableLanguages() {
    // The active course stays in the list even where `canSwitchTo` refuses it, or the marked row
    // could be missing.
    return DynSTR.getSupportedOriginalLanguagesWithLabel().filter(({ name }) => name === learned() || canSwitchTo(name));
  }

  override render(): void {
    // Dialogs and switches are awaited before some redraws, and the wizard may have ended by then.
    if (!this.view.hasEnded) this.view.draw(mixedChooseUILanguageOrAppTemplate(this.view, this));
  }

  override async beforeNext(): Promise<boolean> {
    // Read before the switch, which resets `nextLanguage` to the active course. Comparing that
    // field afterwards would hide a failed switch.
    const course = this.nextLanguage;
    if (course !== learned()) await this.updateAppLangSettings(course);
    return course === learned();
  }

  async chooseInterfaceLanguage(): Promise<void> {
    await askForLanguage();
    this.render();
  }

  async updateAppLangSettings(course: string): Promise<void> {
    // Both are read first, because the switch may change them and the steps below need the values
    // from before.
    const [left, spoken] = [learned(), interfaceLanguage()];
    this.#mark(course);
    if (course === left) return;
    await this.#tryAppSwitch(course);
    this.#mark(learned());
    // The course has not changed, so the interface language needs no check.
    if (learned() === left) return;
    await checkIfForceChangeUITranslation(spoken);
    this.render();
    this.find('.selected-list button')?.focus();
  }

  async #tryAppSwitch(course: string): Promise<void> {
    // The lookup runs only when offline, and one that fails counts as a course that is not there.
    // The dialog is not waited for, so the mark goes back while it is still open.
    if (Device.isOnline() || (await isOnDevice(course).catch(() => false))) await SwitchAppUtils.tryAppSwitch(course);
    else void DialogBox.show({ title: STR.appSwitchErrorTitle, message: STR.needConnectionForAppSwitch });
  }

  #mark(course: string): void {
    this.nextLanguage = course;
    this.render();
  }
}
