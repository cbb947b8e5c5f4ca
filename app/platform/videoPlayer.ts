import { isReachable } from './isReachable';
import { UnavailableError } from './phonePlugin';
import { settings } from './settings';

type PlayerOptions = { autoplay?: boolean; onReady?: () => void; onFailure?: () => void };

/** A video service's own player in a frame, the same in a browser and on a phone. The learner works its controls. */
export const videoPlayer = {
  isAvailable: () => settings.youtubePlayerHost !== '',

  /** Whether a frame that has loaded shows the browser's own error page. */
  hasFailed: async (frame: HTMLIFrameElement) => !(await isReachable(frame.src)) && frame.isConnected,

  /** Takes the place of what the container holds. Answers the function that ends the video and takes the player away. */
  show(container: Element, videoId: string, title: string, { autoplay, onReady, onFailure }: PlayerOptions = {}): () => void {
    if (!videoPlayer.isAvailable()) throw new UnavailableError('The video player');
    const frame = document.createElement('iframe');
    frame.src = `${settings.youtubePlayerHost}/embed/${encodeURIComponent(videoId)}?playsinline=1&rel=0${autoplay ? '&autoplay=1' : ''}`;
    frame.onload = async () => {
      onReady?.();
      if (onFailure && (await videoPlayer.hasFailed(frame))) onFailure();
    };
    frame.title = title;
    frame.allow = 'autoplay; fullscreen';
    frame.sandbox.add('allow-scripts', 'allow-same-origin');
    container.replaceChildren(frame);
    return () => frame.remove();
  },
};
