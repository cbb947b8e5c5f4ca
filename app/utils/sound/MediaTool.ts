import { audio, type SoundEnd } from '../../platform/audio';
import { Emitter } from '../../platform/Emitter';
import { phoneCalls } from '../../platform/phoneCalls';
import { Logger } from '../base/Logger';
import { ViewUtils } from '../base/ViewUtils';
import { ZORV } from '../base/ZORV';
import { cleanTextForTTS } from './cleanTextForTTS';
import { SoundSynthesis } from './SoundSynthesis';

type MediaEvents = {
  /** The current sound or text is over, or nothing could be heard of it. Not raised for one that was stopped or replaced. */
  soundEnded: void;
  /** Silenced before its end: by a screen, a call, or because the app went to the background. */
  soundPaused: void;
  /** The browser plays nothing before the learner has touched the page. "soundEnded" follows. */
  soundRefused: void;
};

export type SoundOptions = {
  /** Matters on iOS only. */
  playAudioWhenScreenIsLocked?: boolean;
};

type PlayOptions = SoundOptions & {
  playbackRate?: number;
  /** Takes the place of a file that cannot be played. */
  standIn?: () => void;
};

/** What the learner listens to: one recording or spoken text at a time. A new one takes the place of the old. */
class CurrentSound extends Emitter<MediaEvents> {
  #playsHandsFree = false;
  #wasSpoken = false;
  /** The file that is being looked for, while it is still wanted. */
  #awaited?: Promise<unknown>;

  constructor() {
    super();
    this.listenTo(SoundSynthesis, 'hands-free-started', () => (this.#playsHandsFree = true));
    this.listenTo(SoundSynthesis, 'hands-free-paused', () => (this.#playsHandsFree = false));
    // Hands-free playback goes on with the phone in the pocket.
    this.listenTo(ZORV, 'app-paused', () => this.#playsHandsFree || this.pause());
    phoneCalls.on('incomingCall', () => this.pause());
    // Some browsers go on speaking after the page has gone.
    globalThis.addEventListener?.('pagehide', () => this.stop());
  }

  /** Resolves when nothing more of the file is heard, whatever ended it. */
  play(path: string, options: PlayOptions = {}): Promise<void> {
    const { playbackRate = 1, playAudioWhenScreenIsLocked, standIn = () => this.trigger('soundEnded') } = options;
    this.#awaited = undefined;
    SoundSynthesis.stop();
    this.#wasSpoken = false;
    return audio.main.play(path, playbackRate, playAudioWhenScreenIsLocked).then(
      (end) => this.#report(end),
      (error) => {
        Logger.warn(`${path} was not played: ${error}`);
        standIn();
      },
    );
  }

  /** For a file that has to be looked for first. It is the current sound from now on: a stop or another sound cancels it. */
  async playWhenFound(finding: Promise<string | undefined>, options: PlayOptions & { standIn: () => void }): Promise<void> {
    this.stop();
    this.#awaited = finding;
    const path = await finding;
    if (this.#awaited !== finding) return;
    if (path) await this.play(path, options);
    else options.standIn();
  }

  /** Speaks a text in the learned language. */
  playWithSoundSynthesis(text: string): void {
    this.#awaited = undefined;
    audio.main.stop();
    this.#wasSpoken = true;
    // The voice takes markup, and cleans it once more, so that the dashes of both speakers in a dialogue go.
    void SoundSynthesis.play(ViewUtils.htmlEncode(cleanTextForTTS(text))).then((isOver) => isOver && this.trigger('soundEnded'));
  }

  /** Silences the sounds of the interface too. The next `play` starts from the beginning. */
  pause(): void {
    this.stop();
    audio.effects.stop();
    this.trigger('soundPaused');
  }

  stop(): void {
    this.#awaited = undefined;
    audio.main.stop();
    SoundSynthesis.stop();
  }

  /** Seconds of the recording that was played last, the learner's own included; -1 while they are not known, and after a spoken text. */
  getAudioDuration = (): number => (this.#wasSpoken ? -1 : audio.main.duration);

  #report(end: SoundEnd): void {
    if (end === 'refused') this.trigger('soundRefused');
    if (end === 'interrupted') this.trigger('soundPaused');
    else if (end !== 'stopped') this.trigger('soundEnded');
  }
}

export const MediaTool = new CurrentSound();
