import { configViewTemplate } from '../../../templates/settings/configViewTemplate';
import { hashHistory } from '../../platform/hashHistory';
import { navigate } from '../../routers/navigate';
import { isUserLoggedIn } from '../../utils/account/isUserLoggedIn';
import { Logger } from '../../utils/base/Logger';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { UpdateUtils } from '../../utils/courses/UpdateUtils';
import { DBCreator } from '../../utils/database/DBCreator';
import { LocalParams } from '../../utils/device/LocalParams';
import { Session } from '../../utils/learning/Session';
import { STR } from '../../utils/localization/STR';
import { SoundSynthesis } from '../../utils/sound/SoundSynthesis';
import { DBSync } from '../../utils/sync/DBSync';
import { savedForms } from '../../utils/sync/savedForms';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { theme } from '../../utils/variables/theme';
import { changeInterfaceLanguage } from '../commons/changeInterfaceLanguage';
import { AppView } from '../shell/AppView';
import { DialogBox } from '../shell/DialogBox';
import { View } from '../shell/View';
import { PushIdentifier } from './PushIdentifier';
import { rebuildContent } from './rebuildContent';
import { reverseDirection } from './reverseDirection';
import type { Setting } from './Setting';
import { SyncBlock } from './SyncBlock';

/** The learner's settings. Each acts at once, and the screen holds none of them: it draws what is stored. */
export class ConfigView extends View<{ update: boolean }> {
  static override readonly panel = 'config';
  override readonly showAfterRender = true;

  readonly sync = new SyncBlock(() => this.#render());
  readonly pushIdentifier = new PushIdentifier();

  async prepare(): Promise<void> {
    this.renderHeader({ title: STR.settings });
    this.listenTo(DBSync, 'startSync', () => this.#render());
    // A sync may have brought settings of another device.
    this.listenTo(DBSync, 'endSync', () => void this.sync.refresh());
    this.listenTo(theme, 'change', () => this.#render());
    await reverseDirection.settle().catch(logFailure);
    this.#render();
    void this.sync.refresh();
    void SoundSynthesis.init().then(() => this.#render());
    if (this.options.update) void offerContentUpdate();
  }

  override partialRefresh(): void {
    this.#render();
    void this.sync.refresh();
  }

  /** A value that cannot be stored gives way to the old one again. */
  async change<Value>(setting: Setting<Value>, value: Value): Promise<void> {
    const stored = setting.set(value);
    this.#render();
    try {
      await stored;
      savedForms.send();
    } catch (error) {
      logFailure(error);
      if (setting.get() !== value) void DialogBox.show({ message: STR.settingNotStoredMsg });
    }
    this.#render();
  }

  async changeTranslation(language: string): Promise<void> {
    if (await changeInterfaceLanguage(language)) navigate('index', { direction: 'forward', reload: true }, { replace: true });
    else this.#render();
  }

  changeLearningObjective(): void {
    Session.setNextActions([{ caption: STR.Save, fn: hashHistory.back }]);
    ZORV.trigger('gotoURL', 'learningObjective');
  }

  /** The link itself opens the test. */
  retakeTestLevel(): void {
    LocalParams.setParam(CONST.PARAM_PREVIOUS_MEMORIZED_SCREEN, 'config');
  }

  async reloadContent(): Promise<void> {
    const message = await rebuildContent(DBCreator.loadLatestContent).then(
      () => STR.contentReloadedMsg,
      (error) => {
        Logger.warn(`The latest content was not loaded: ${error}`);
        return STR.contentNotReloadedMsg;
      },
    );
    await DialogBox.show({ message });
  }

  /** A kept screen waits until it is back: the variables may be those of a course switch meanwhile. */
  #render(): void {
    if (AppView.currentView === this && CachedVariable.getIsLoaded()) this.draw(configViewTemplate(this));
  }
}

const logFailure = (error: unknown): void => Logger.warn(`A setting was not stored: ${error}`);

async function offerContentUpdate(): Promise<void> {
  const contentDateMs = isUserLoggedIn() ? await UpdateUtils.canPerformContentUpdate(true) : undefined;
  if (contentDateMs) await UpdateUtils.offerContentUpdate(contentDateMs);
}
