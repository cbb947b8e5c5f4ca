import { videoPlayer } from '../../../platform/videoPlayer';
import { ZORV } from '../../../utils/base/ZORV';
import { STR } from '../../../utils/localization/STR';
import { videoFailedNotice } from '../../../utils/placeholders/dynstr/videoFailedNotice';
import { PageMixin } from '../PageMixin';

/** The film about a lesson, where the build has a player. The page does not wait for it. */
export class InlineVideoViewMixin extends PageMixin {
  static override readonly marker = 'inlineVideoTutorial';

  #stop?: () => void;

  override render(): void {
    const place = this.find('.inlineVideoTutorial');
    if (!place || !videoPlayer.isAvailable()) return;
    this.#load(place);
    // A player that is loaded anew is silent.
    this.listenTo(ZORV, 'app-paused', () => this.#load(place));
  }

  #load(place: HTMLElement): void {
    place.classList.add('dots');
    this.#stop = videoPlayer.show(place, STR.youtubeIDVideoTutorial, STR.videoTutorial, {
      onReady: () => place.classList.remove('dots'),
      onFailure: () => place.replaceChildren(videoFailedNotice()),
    });
  }

  override close(): void {
    super.close();
    this.#stop?.();
  }
}
