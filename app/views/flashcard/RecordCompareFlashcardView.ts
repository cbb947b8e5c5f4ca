import { recordAgainTemplate, recordBackTemplate, recordFrontTemplate } from '../../../templates/flashcard/recordCompareTemplate';
import type { Card } from '../../models/Card';
import { MediaTool } from '../../utils/MediaTool';
import { Analytics } from '../../utils/native/Analytics';
import { SoundManager } from '../../utils/SoundManager';
import type { Face } from './Face';
import { FlashcardView } from './FlashcardView';
import { getRecordTime, OwnVoice } from './recordCompare/OwnVoice';

/** The step in which the learner listens, repeats and compares. Who has no microphone listens and goes on. */
export class RecordCompareFlashcardView extends FlashcardView {
  /** The card's own sound is heard, and would get into a recording. */
  isModelPlaying = false;

  override prepare(): Promise<void> {
    this.listenTo(MediaTool, 'soundEnded', () => this.#modelIsOver());
    this.listenTo(MediaTool, 'soundPaused', () => this.#silence());
    return super.prepare();
  }

  override deactivate(): void {
    super.deactivate();
    this.#silence();
  }

  protected override prepareCard(card: Card): Face {
    const voice = new OwnVoice(() => this.refresh());
    return {
      ...super.prepareCard(card),
      voice,
      extraFrontContent: () => recordFrontTemplate(this, voice),
      extraFrontOptions: () => recordAgainTemplate(this, voice),
      extraBackContent: () => recordBackTemplate(this, voice),
    };
  }

  /** A recording ends here, be it that of the card that leaves, and nothing else is heard. */
  override play(): void {
    this.#stopVoices();
    this.isModelPlaying = true;
    super.play();
    this.refresh();
  }

  /** The button for the card's own sound, which also comes with each card. */
  override playListeningCard(): void {
    if (!this.#isVoiceBusy()) super.playListeningCard();
  }

  /** The large button: records, ends the recording, and from then on plays it. */
  startStopRecording(): void {
    const voice = this.currentFace!.voice!;
    if (voice.state === 'recording') voice.finish();
    else if (this.isModelPlaying) return;
    else if (voice.state === 'none') this.#recordFirst();
    else void voice.play();
  }

  #recordFirst(): void {
    this.recordAgain();
    Analytics.trackEvent('learn', 'startRecord', 'recordVoice', 1);
  }

  recordAgain(): void {
    if (this.#isVoiceBusy()) return;
    const modelSeconds = SoundManager.hasSound(this.currentCard!) ? MediaTool.getAudioDuration() : -1;
    void this.currentFace!.voice!.record(getRecordTime(modelSeconds));
  }

  #isVoiceBusy = (): boolean => ['recording', 'playing'].includes(this.currentFace!.voice!.state);

  #modelIsOver(): void {
    this.isModelPlaying = false;
    this.refresh();
  }

  #stopVoices(): void {
    for (const { face } of this.slots) face.voice?.stop();
  }

  #silence(): void {
    this.#stopVoices();
    this.#modelIsOver();
  }
}
