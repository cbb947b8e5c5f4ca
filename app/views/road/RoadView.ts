import { roadViewTemplate } from '../../../templates/road/roadViewTemplate';
import { missingVoiceTemplate } from '../../../templates/shell/missingVoiceTemplate';
import { hashHistory } from '../../platform/hashHistory';
import { phoneCalls } from '../../platform/phoneCalls';
import { EventsHelperUtil } from '../../utils/base/EventsHelperUtil';
import { CONST } from '../../utils/constants/Constants';
import { fillText, STR } from '../../utils/localization/STR';
import { Tutorial } from '../../utils/social/Tutorial';
import { AppView } from '../shell/AppView';
import { DialogBox } from '../shell/DialogBox';
import { type AnyView, View } from '../shell/View';
import { RoadPlayer } from './RoadPlayer';
import { RoadSettingsPanel } from './RoadSettingsPanel';
import { RoadVoice } from './RoadVoice';
import { CHOOSE_CARDS_MODE, roadSettings } from './roadSettings';
import { sideLanguage } from './sideLanguage';
import { sleepScreen } from './sleepScreen';
import { WakeUp } from './WakeUp';

const { ORIGINAL, TRANSLATION } = CONST.LANGUAGE_TYPE;
const HELP_ROUTE = `page/${CONST.HELP_AUDIO_MODE_PAGE}`;
const NO_FAVOURITES_TIP = 'road_mode_no_cards';

/** The hands-free mode. */
export class RoadView extends View<{ doPlay: boolean }> {
  static override readonly panel = 'road';

  readonly player = new RoadPlayer();
  readonly settings = new RoadSettingsPanel();
  readonly wakeUp = new WakeUp();
  /** Until a voice is found nothing plays: the list would race by in silence. */
  hasVoice = false;
  #playsOnceReady = this.options.doPlay;
  #stopHearingCalls?: () => void;

  async prepare(): Promise<void> {
    this.renderHeader({ title: STR.roadModeTitle, helpId: CONST.HELP_AUDIO_MODE_PAGE });
    this.bindKeys({ ' ': () => this.playOrPause(), ArrowLeft: () => this.player.gotoPreviousCard() });
    this.#listen();
    await Promise.all([this.player.open(), this.#findVoice()]);
  }

  /** A page that is left stops the current sound, the help page too. */
  override partialRefresh(): void {
    this.player.playOn();
    this.render();
    if (!this.hasVoice) void this.#findVoice();
  }

  override deactivate(): void {
    this.#playsOnceReady = false;
    sleepScreen.restore();
  }

  /** The alarm's route is not taken from here: a second entry in the history would make Back lead to this very screen. */
  override async beforeQuit(nextRoute: string): Promise<boolean> {
    if (!nextRoute.startsWith('road/play/')) return nextRoute === HELP_ROUTE || this.beforeBack();
    this.playAndUpdateSchedule();
    return false;
  }

  override async beforeBack(): Promise<boolean> {
    return !this.player.isPlaying || this.stop();
  }

  override onClose(): void {
    this.#stopHearingCalls?.();
    this.player.close();
  }

  render(): void {
    this.draw(roadViewTemplate(this));
    // At the first card "Previous" goes out of sight, and would take the focus with it.
    if (this.el.querySelector('.invisible_class:focus')) this.el.querySelector<HTMLElement>('.btn-play, .btn-pause')?.focus();
  }

  playOrPause(): void {
    if (this.player.isPlaying) this.player.pause();
    else this.#play();
  }

  /** Pauses, and asks whether the place is to be kept. Resolves to whether the learner has answered. */
  async stop(): Promise<boolean> {
    this.player.pause();
    this.settings.setShown(false);
    const question = { message: STR.saveRoadModeProgress, btnOK: STR.Yes, btnNO: STR.No };
    // With a close button, Escape and the phone's back button do not answer "No".
    const answer = await DialogBox.show({ ...question, canDiscard: true, showCloseButton: true });
    if (answer === 'no') void this.player.resetCards();
    return answer === 'ok' || answer === 'no';
  }

  toggleSettings(): void {
    if (this.settings.isShown) this.#hideSettings();
    else {
      this.player.pausePlaying();
      this.settings.setShown(true);
      // They stand before their button, from which Tab would lead past them.
      this.el.querySelector<HTMLElement>('.road-settings')?.focus({ preventScroll: true });
    }
  }

  /** The panel stays open over a count that is refused. */
  hideSettingsAction(): void {
    if (!this.settings.checkCardCount(this.el.querySelector('.card-count-input')!)) return;
    this.el.querySelector<HTMLElement>('.btn--settings')?.focus();
    this.#hideSettings();
  }

  /** The alarm rings while this screen is on show. */
  playAndUpdateSchedule(): void {
    sleepScreen.restore();
    this.#play();
  }

  #listen(): void {
    for (const part of [this.player, this.settings, this.wakeUp]) this.listenTo(part, 'change', () => this.render());
    this.listenTo(this.player, 'unplayable', () => void this.#tellOfUnplayableCard());
    this.listenTo(this.settings, 'listChanged', () => void this.player.resetCards());
    this.listenTo(this.settings, 'noCards', () => this.#showFavouritesTip());
    this.listenTo(this.wakeUp, 'set', () => void this.#explainSleepMode());
    this.listenTo(AppView, 'viewShown', (shown) => this.#pauseOutOfReach(shown));
    this.#stopHearingCalls = phoneCalls.on('incomingCall', () => {
      if (this.player.isPlaying) this.player.pause();
      EventsHelperUtil.triggerEvent('incomingPhoneCall');
    });
  }

  get #isOnShow(): boolean {
    return AppView.currentView === this;
  }

  async #findVoice(): Promise<void> {
    this.hasVoice = await RoadVoice.init();
    this.render();
    if (this.hasVoice && this.#playsOnceReady) this.#play();
    if (this.hasVoice || !this.#isOnShow) return;
    await DialogBox.show({ message: missingVoiceTemplate(sideLanguage.code(TRANSLATION)) });
    if (this.#isOnShow) hashHistory.back();
  }

  #play(): void {
    this.#playsOnceReady = !this.hasVoice;
    this.settings.setShown(false);
    if (this.hasVoice) this.player.play();
  }

  /** Only behind its own help page does the mode play on: from there one step leads back to the pause button. */
  #pauseOutOfReach(shown: AnyView): void {
    if (this.player.isPlaying && shown !== this && hashHistory.route() !== HELP_ROUTE) this.player.pause();
  }

  #hideSettings(): void {
    this.settings.setShown(false);
    if (!this.player.list?.currentCard) this.#showFavouritesTip();
  }

  #showFavouritesTip(): void {
    if (roadSettings.chooseCardsMode.get() !== CHOOSE_CARDS_MODE.FAVOURITE_CARDS) return;
    const target = this.el.querySelector('.road-contents .message-teacher, #favourite-cards-choice');
    if (!target) return;
    Tutorial.prepareFavouritesTooltip(NO_FAVOURITES_TIP, { target, content: STR.tooltipNoFavouriteCards, placement: 'bottom' });
    Tutorial.cleanAndDisplayTooltip(NO_FAVOURITES_TIP);
  }

  async #tellOfUnplayableCard(): Promise<void> {
    await DialogBox.show({ message: fillText(STR.noSynthOrigLang, { lang: sideLanguage.name(ORIGINAL) }) });
    await this.stop();
  }

  /** The answer is the last tap before the alarm rings. */
  async #explainSleepMode(): Promise<void> {
    if (!sleepScreen.isAvailable()) return;
    await DialogBox.show({ message: STR.sleepModeDialogExplain });
    this.player.voice.unlock();
  }
}
