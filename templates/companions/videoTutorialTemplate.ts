import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import type { VideoTutorialView } from '../../app/views/companions/VideoTutorialView';
import { notLoadedTemplate } from './notLoadedTemplate';
import { notOfferedTemplate } from './notOfferedTemplate';

export function videoTutorialTemplate({ state, enter }: VideoTutorialView) {
  if (state === 'noPlayer') return notOfferedTemplate(STR.noVideoTutorial);
  if (state === 'failed') return notLoadedTemplate(STR.videoTutorialFailed, enter);
  return html`<div id="iframe-video-tutorial"></div>`;
}
