/*
 * Each entry decides anew what to show, first by whether a player is available and then by the
 * connection. While a player loads, two timers run beside it: one brings up the mask, the other
 * gives up after the longest wait. The player's ready call ends that wait, while its failure call
 * or the second timer takes the player away and draws the failure.
 */
import { videoTutorialTemplate } from '../../../templates/companions/videoTutorialTemplate';
import { videoPlayer } from '../../platform/videoPlayer';
import { CONST } from '../../utils/constants/Constants';
import { Device } from '../../utils/device/Device';
import { STR } from '../../utils/localization/STR';
import { LoadingMask } from '../commons/LoadingMask';
import { View } from '../shell/View';

const LONGEST_LOAD_MS = 15_000;

/** The tutorial video of the interface language. Each visit has a player of its own, so it plays from the start. */
export class VideoTutorialView extends View {
  static override readonly panel = 'videoTutorial';

  state: 'noPlayer' | 'playing' | 'failed' = 'playing';
  readonly #mask = new LoadingMask();
  #timers: ReturnType<typeof setTimeout>[] = [];
  #removePlayer?: () => void;

  prepare(): void {
    this.enter();
  }

  override partialRefresh(): void {
    this.enter();
  }

  override deactivate(): void {
    this.#stopWaiting();
    this.#removePlayer?.();
  }

  readonly enter = (): void => {
    this.renderHeader({ title: STR.menuTutorial });
    if (!videoPlayer.isAvailable()) this.#show('noPlayer');
    else if (!Device.isOnline()) this.#show('failed');
    else this.#loadPlayer();
  };

  #loadPlayer(): void {
    this.#show('playing');
    this.#timers = [
      setTimeout(() => this.#mask.show(LONGEST_LOAD_MS), CONST.MIN_PAGE_LOAD_SPINNER),
      setTimeout(() => this.#giveUp(), LONGEST_LOAD_MS),
    ];
    // `#show('playing')` has to run before this, since the place is looked up in what that state
    // draws.
    const place = this.el.querySelector('#iframe-video-tutorial')!;
    const options = { autoplay: true, onReady: () => this.#stopWaiting(), onFailure: () => this.#giveUp() };
    this.#removePlayer = videoPlayer.show(place, STR.youtubeIDVideoTutorial, STR.videoTutorial, options);
  }

  #giveUp(): void {
    // Clearing the timers here also keeps the second one from drawing the failure again after
    // `onFailure`.
    this.deactivate();
    this.#show('failed');
  }

  #stopWaiting(): void {
    for (const timer of this.#timers) clearTimeout(timer);
    this.#mask.hide();
  }

  #show(state: this['state']): void {
    this.state = state;
    this.draw(videoTutorialTemplate(this));
  }
}
