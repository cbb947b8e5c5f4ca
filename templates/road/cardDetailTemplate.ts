import { html, nothing } from 'lit-html';
import type { Card } from '../../app/models/Card';
import type { CardSide } from '../../app/models/CardFacts';
import { markup } from '../../app/platform/cleanHtml';
import { CONST } from '../../app/utils/constants/Constants';
import { fillText, STR } from '../../app/utils/localization/STR';
import { isLong } from '../../app/views/flashcard/prepareFace';
import { ROAD_PHASE, type RoadPlayer } from '../../app/views/road/RoadPlayer';
import type { RoadView } from '../../app/views/road/RoadView';
import { sideLanguage } from '../../app/views/road/sideLanguage';
import { learnedLanguage } from '../commons/learnedLanguage';
import { longestWord } from '../flashcard/faceTextTemplate';
import { failedTemplate } from '../shell/failedTemplate';
import { loadingTemplate } from '../shell/loadingTemplate';
import { messageTemplate } from '../shell/messageTemplate';

const { ORIGINAL } = CONST.LANGUAGE_TYPE;
const { GUESS, SHOW_ANSWER } = ROAD_PHASE;

const side = (role: 'question' | 'answer', { languageType, text }: CardSide) =>
  html`<p class="card ${role}" lang=${languageType === ORIGINAL ? learnedLanguage() : nothing} style="--letters: ${longestWord(text)}">${markup(text)}</p>`;

function answer(card: Card) {
  const transcript = sideLanguage.code(ORIGINAL) === 'cn' && card.attributes.trans_original;
  return html`${side('answer', card.getAnswer())}${transcript ? html`<p class="details">${markup(transcript)}</p>` : nothing}`;
}

const waitingHint = (card: Card) =>
  html`<p class="dots">${fillText(STR.guessAudio, { lang: sideLanguage.name(card.getAnswer().languageType) })}</p>`;

const silentHint = () => html`<p class="error">${fillText(STR.noSynthOrigLangUserCard, { lang: sideLanguage.name(ORIGINAL) })}</p>`;

function face(card: Card, { currentPhase, isPlaying, isCardSilent }: RoadPlayer) {
  const isAnswered = currentPhase === SHOW_ANSWER;
  return html`
    <div class="road-card ${isAnswered ? 'back' : 'front'} ${isPlaying && currentPhase !== GUESS ? 'is-spoken' : ''}">
      <div class="flashcard-content" data-length=${isLong(isAnswered ? card.getAnswer() : card.getQuestion()) ? 'long' : 'normal'}>
        <div>${side('question', card.getQuestion())}${isAnswered ? answer(card) : nothing}</div>
      </div>
      <div class="road-hint">${currentPhase === GUESS ? waitingHint(card) : nothing}${isCardSilent ? silentHint() : nothing}</div>
    </div>`;
}

export function cardDetailTemplate({ player, hasVoice }: RoadView) {
  const { list } = player;
  if (player.hasFailed) return failedTemplate(player.open);
  if (!list || !hasVoice) return loadingTemplate();
  if (list.isDone) return messageTemplate(html`<p>${STR.roadModeDoneMsg}</p>`, { mood: 'glad' });
  return list.currentCard
    ? face(list.currentCard, player)
    : messageTemplate(html`<p>${STR.notEnoughCardsForAudio}</p>`, { mood: 'asleep' });
}
