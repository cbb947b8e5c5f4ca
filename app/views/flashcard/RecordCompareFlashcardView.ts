import { recordAgainTemplate, recordBackTemplate, recordFrontTemplate } from '../../../templates/flashcard/recordCompareTemplate';
import type { Card } from '../../models/Card';
import { Device } from '../../utils/device/Device';
import { STR } from '../../utils/localization/STR';
import { Analytics } from '../../utils/native/Analytics';
import { MediaTool } from '../../utils/sound/MediaTool';
import { DialogBox } from '../shell/DialogBox';
import type { Face } from './Face';
import { FlashcardView } from './FlashcardView';
import { getRecordTime, OwnVoice } from './recordCompare/OwnVoice';

/** The step in which the learner listens, repeats and compares. Who has no microphone listens and goes on. */
export class RecordCompareFlashcardView extends FlashcardView {
  /** The card's own sound is heard, and would get into a recording. */
  isModelPlaying = false;

  override prepare(): Promise<void> {
    this.listenTo(MediaTool, 'soundEnded', () => this.#modelIsOver());
    this.listenTo(MediaTool, 'soundPaused', () => this.#modelIsOver());
    this.listenTo(MediaTool, 'soundRefused', () => void this.#explainAutoPlay());
    return super.prepare();
  }

  override deactivate(): void {
    super.deactivate();
    this.#stopVoices();
    this.#modelIsOver();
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
    void this.currentFace!.voice!.record(getRecordTime(MediaTool.getAudioDuration()));
    // The recording has cut it off, even one that does not come about.
    this.#modelIsOver();
  }

  /** The front has no text: a card that stays silent would leave the learner with nothing. The tap on "OK" lets it sound. */
  async #explainAutoPlay(): Promise<void> {
    if (!this.isModelPlaying || !Device.isSafariDesktop()) return;
    const answer = await DialogBox.show({ title: STR.autoPlayRefusedTitle, message: STR.autoPlayRefusedMsg });
    if (answer === 'ok' && this.isActive) this.play();
  }

  #isVoiceBusy = (): boolean => ['recording', 'playing'].includes(this.currentFace!.voice!.state);

  #modelIsOver(): void {
    this.isModelPlaying = false;
    this.refresh();
  }

  #stopVoices(): void {
    for (const { face } of this.slots) face.voice?.stop();
  }
}
