import { html, nothing } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import type { RecordCompareFlashcardView } from '../../app/views/flashcard/RecordCompareFlashcardView';
import type { OwnVoice } from '../../app/views/flashcard/recordCompare/OwnVoice';

/** What the large button does next, by what the voice does now. */
const looks = {
  none: { icon: 'btn-record-fg', legend: () => STR.RepeatAndRecord, mark: '' },
  recording: { icon: 'btn-record-stop-fg', legend: () => STR.StopRecording, mark: 'recording' },
  recorded: { icon: 'btn-listen-record-fg', legend: () => STR.ListenYourRecord, mark: '' },
  playing: { icon: 'btn-listen-record-fg', legend: () => STR.ListenYourRecord, mark: 'playing-record' },
};

type Captions = { teacher: string; you?: string };

const recordButtons = (view: RecordCompareFlashcardView, voice: OwnVoice, { teacher, you }: Captions) => {
  const { icon, legend, mark } = looks[voice.state];
  return html`
    <div class="card-record-container ${mark} ${view.isModelPlaying ? 'playing' : ''}">
      <div class="card-record-listen fade">
        <button class="btn-listen-teacher btn-listen-fg icon" aria-label=${teacher} @click=${() => view.playListeningCard()}></button>
        <span aria-hidden="true">${teacher}</span>
      </div>
      <div class="card-record-listen fade-record">
        <button class="btn-record-listen ${icon} icon" aria-label=${legend()} @click=${() => view.startStopRecording()}></button>
        <span class="btn-record-legend" aria-hidden="true">${you ?? legend()}</span>
      </div>
    </div>`;
};

export const recordFrontTemplate = (view: RecordCompareFlashcardView, voice: OwnVoice) =>
  recordButtons(view, voice, { teacher: STR.Listen });

export const recordBackTemplate = (view: RecordCompareFlashcardView, voice: OwnVoice) =>
  recordButtons(view, voice, { teacher: STR.ListenTeacher, you: STR.ListenYou });

/** A small button, once there is something to do better. */
export const recordAgainTemplate = (view: RecordCompareFlashcardView, voice: OwnVoice) => html`
  ${
    ['recorded', 'playing'].includes(voice.state)
      ? html`<button class="btn-flat btn-record icon" @click=${() => view.recordAgain()}>${STR.RepeatAndRecord}</button>`
      : nothing
  }`;
