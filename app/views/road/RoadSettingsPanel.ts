import { Emitter } from '../../platform/Emitter';
import { LocalParams } from '../../utils/device/LocalParams';
import { fillText, STR } from '../../utils/localization/STR';
import { DialogBox } from '../shell/DialogBox';
import { roadSettings } from './roadSettings';
import { savedPlaylist } from './savedPlaylist';

const MIN_NB_CARDS = 2;
const MAX_NB_CARDS = 200;
const WAS_WARNED = 'WARN_ABOUT_LOOSING_LIST';

type PanelEvents = {
  change: void;
  /** The settings ask for another list. */
  listChanged: void;
  /** The learner has asked for a list of no cards. */
  noCards: void;
};

/** Checks and stores what the learner chooses in the settings of the hands-free mode. */
export class RoadSettingsPanel extends Emitter<PanelEvents> {
  isShown = false;
  /** Why the last count was refused. */
  countError = '';

  setShown(isShown: boolean): void {
    this.isShown = isShown;
    this.countError = '';
    this.trigger('change');
  }

  /** Takes a new count over, and answers whether the field is in order. It shows the count that holds afterwards. */
  checkCardCount(field: HTMLInputElement): boolean {
    const count = Number.parseInt(field.value, 10);
    const isNew = !Number.isNaN(count) && count !== roadSettings.cardCount.get();
    this.countError = isNew ? refusalOf(count) : '';
    if (isNew && !this.countError) void this.#store(roadSettings.cardCount.set(count), 'listChanged');
    field.value = `${roadSettings.cardCount.get()}`;
    this.trigger('change');
    if (count === 0) this.trigger('noCards');
    return !this.countError;
  }

  adjustThinkingTime = (seconds: number): Promise<void> => this.#store(roadSettings.thinkingTimeMs.set(seconds * 1000), 'change');

  /** The source that is chosen already starts its list afresh. */
  async updateChooseCardsMode(mode: number): Promise<void> {
    const losesList = mode !== roadSettings.chooseCardsMode.get() && savedPlaylist().read();
    if (losesList && !LocalParams.getParam(WAS_WARNED) && !(await warnOfLostList())) this.trigger('change');
    else await this.#store(roadSettings.chooseCardsMode.set(mode), 'listChanged');
  }

  /** A variable has its new value at once, and its old one again when it cannot be stored. */
  async #store(stored: Promise<void>, event: 'change' | 'listChanged'): Promise<void> {
    this.trigger(event);
    try {
      await stored;
    } catch {
      this.trigger(event);
      void DialogBox.show({ title: STR.thereIsAPb, message: STR.stateNotSavedMsg });
    }
  }
}

function refusalOf(count: number): string {
  if (count === 0) return STR.notEnoughCardsForAudio;
  if (count < MIN_NB_CARDS) return fillText(STR.minNbCardsWarning, { 0: MIN_NB_CARDS });
  return count > MAX_NB_CARDS ? fillText(STR.maxNbCardsWarning, { 0: MAX_NB_CARDS }) : '';
}

/** Answers whether the learner goes on. */
async function warnOfLostList(): Promise<boolean> {
  LocalParams.setParam(WAS_WARNED, true);
  return (await DialogBox.show({ message: STR.warnAboutLoosingPlaylist, canDiscard: true, showCloseButton: true })) === 'ok';
}
