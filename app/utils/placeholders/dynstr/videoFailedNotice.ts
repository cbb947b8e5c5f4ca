import { STR } from '../../localization/STR';

/** Takes the place of a player inside a text. */
export const videoFailedNotice = (): HTMLElement =>
  Object.assign(document.createElement('p'), { className: 'video-failed', textContent: STR.videoTutorialFailed });
