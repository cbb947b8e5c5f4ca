import type { Card } from '../../models/Card';
import { clock } from '../../platform/clock';
import { Emitter } from '../../platform/Emitter';
import { CardType } from '../../utils/database/CardType';
import { Device } from '../../utils/device/Device';
import { MediaTool } from '../../utils/sound/MediaTool';
import { SoundManager } from '../../utils/sound/SoundManager';
import { SoundSynthesis } from '../../utils/sound/SoundSynthesis';

/** A line that is over within this time was not heard. */
const TOO_SHORT_MS = 200;

type PlaybackEvents = {
  /** Another line is the current one, or the sound has started or stopped. */
  change: void;
  /** The last line is over, and the first is the current one again. */
  dialogEnded: void;
  /** On iOS, the synthetic voice is about to speak a line that should have a recording. */
  recordingMissing: void;
};

/** Plays the lines of a dialog, one after the other or one alone. */
export class DialogPlayback extends Emitter<PlaybackEvents> {
  lines: Card[] = [];
  currentPlayingIndex = 0;
  mode: 'silent' | 'sequence' | 'single' = 'silent';
  #datePlaying = 0;

  /** From the current line to the end. Call it inside the learner's tap. */
  play = (): void => this.#start('sequence');

  playAlone(index: number): void {
    this.currentPlayingIndex = index;
    this.#start('single');
  }

  /** Makes a line the current one, in silence. */
  moveTo(index: number): void {
    this.currentPlayingIndex = index;
    this.pause();
  }

  /** `play` goes on from the beginning of the line. */
  pause(): void {
    MediaTool.stop();
    this.#fallSilent();
  }

  #start(mode: 'sequence' | 'single'): void {
    const line = this.lines[this.currentPlayingIndex];
    if (!line) return;
    this.mode = mode;
    this.#datePlaying = clock.now();
    this.#followSound(line);
    SoundManager.play(line, {}, true);
    this.trigger('change');
  }

  #followSound({ attributes }: Card): void {
    this.stopListening();
    this.listenTo(MediaTool, 'soundEnded', () => this.#playNextCard());
    this.listenTo(MediaTool, 'soundPaused', () => this.#fallSilent());
    // An end follows each of these two, however late, though nothing was heard.
    this.listenTo(MediaTool, 'soundRefused', () => this.#fallSilent());
    this.listenTo(SoundSynthesis, 'voiceMissing', () => this.#fallSilent());
    if (Device.isIOS && attributes.typeCard !== CardType.TYPE.NO_SOUND)
      this.listenTo(SoundManager, 'playWithSoundSynthesis', () => this.trigger('recordingMissing'));
  }

  #playNextCard(): void {
    if (this.mode === 'single' || clock.now() - this.#datePlaying <= TOO_SHORT_MS) this.#fallSilent();
    else if (this.currentPlayingIndex + 1 < this.lines.length) {
      this.currentPlayingIndex++;
      this.play();
    } else {
      this.moveTo(0);
      this.trigger('dialogEnded');
    }
  }

  #fallSilent(): void {
    this.stopListening();
    this.mode = 'silent';
    this.trigger('change');
  }
}
