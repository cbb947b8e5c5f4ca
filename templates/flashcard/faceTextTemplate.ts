import { html, nothing } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { STR } from '../../app/utils/localization/STR';
import type { FaceRole, FaceText } from '../../app/views/flashcard/Face';
import type { CardHost, CardSlot } from '../../app/views/flashcard/FlashcardBase';
import { learnedLanguage } from '../commons/learnedLanguage';

const classes: Record<FaceRole, string> = {
  question: 'card question',
  answer: 'card answer',
  phon: 'phon',
  example: 'details answer',
  more: 'details question',
  notice: 'card-origtrans-warning',
};

/** "m" and "w" take half as much room again. */
const widthInLetters = (word: string): number => word.length + (word.match(/[mw]/gi)?.length ?? 0) / 2;

/** The sheet sets a text no larger than lets this word stay whole. Scripts without blanks may break anywhere. */
export function longestWord(text: string): number {
  const words = text.replace(/<[^>]*>/g, ' ').match(/[\p{sc=Latin}\p{sc=Cyrillic}\p{sc=Greek}\p{P}]+/gu) ?? [];
  return Math.max(1, ...words.map(widthInLetters));
}

/** The tap is that of its line. This shows that there is something to hear, and lets keys reach it. */
export const speakerIcon = () =>
  html`<button class="btn-example icon" lang=${document.documentElement.lang} aria-label=${STR.listenToExample}></button>`;

/** A text of a card. A tap on the word plays its sound, one on an example speaks that. */
export function faceTextTemplate(
  host: CardHost,
  { face }: CardSlot,
  side: 'front' | 'back',
  { role, text, transcript, isLearned }: FaceText,
) {
  const isExample = role === 'example' || role === 'more';
  const hasSound = isExample ? face.canSpeakExample : isLearned && face[side].canListen;
  const listen = (tap: Event) => (isExample ? host.playExample(tap.currentTarget as Element) : host.play());
  return html`<p class="${classes[role]} ${hasSound ? 'with-sound' : ''}" lang=${isLearned ? learnedLanguage() : nothing}
    style="--letters: ${longestWord(text)}" @click=${hasSound ? listen : nothing}
    >${markup(text)}${isExample && isLearned && hasSound ? speakerIcon() : nothing}${
      transcript ? html`<span class="transcript">${markup(transcript)}</span>` : nothing
    }</p>`;
}
