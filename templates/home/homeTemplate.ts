import { html, nothing } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import type { HomeFigures, IndexView } from '../../app/views/home/IndexView';
import { learnEntry } from '../../app/views/shell/menus';
import { failedTemplate } from '../shell/failedTemplate';
import { messageTemplate } from '../shell/messageTemplate';
import { homeMessage } from './homeMessage';

function message({ known, toReview }: HomeFigures, isLeft: boolean) {
  const { href, label } = learnEntry('', toReview);
  return messageTemplate(html`${homeMessage(known, toReview, !isLeft)}`, {
    answer: html`<a class="btn btn-main" href=${href} data-reverse="false">${STR[label]}</a>`,
  });
}

const waiting = () => messageTemplate(html`<p>${STR.Loading}</p>`, { mood: 'busy' });

const tiles = (figures: HomeFigures | undefined) => html`
  <a class="weekly-stats stats" href=${figures ? '#progress' : nothing} data-reverse="false">
    <div class="flashcards-learned icon"><b>${figures?.known ?? '?'}</b> ${STR.progressionLearned}</div>
    <div class="flashcards-longterm icon"><b>${figures?.mature ?? '?'}</b> ${STR.progressionLongTerm}</div>
    <div class="flashcards-streak icon">
      <b>${figures?.streak ?? '?'} ${figures?.isDayDone ? html`<i class="icon visible_class"></i>` : nothing}</b> ${STR.progressionStreak}
    </div>
  </a>`;

const content = ({ figures, isLeft, followLink }: IndexView) => html`
  <div class="restrainedContainer indexContainer">
    <div id="indexContent">
      <div id="indexContentText" @click=${followLink}>${figures ? message(figures, isLeft) : waiting()}</div>
      ${tiles(figures)}
    </div>
  </div>`;

export const homeTemplate = (view: IndexView) => (view.hasFailed ? failedTemplate(view.retry) : content(view));
