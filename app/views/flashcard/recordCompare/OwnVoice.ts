import { recorder } from '../../../platform/recorder';
import { Logger } from '../../../utils/base/Logger';
import { Util } from '../../../utils/base/Util';
import { CONST } from '../../../utils/constants/Constants';
import { Device } from '../../../utils/device/Device';
import { MediaTool } from '../../../utils/sound/MediaTool';
import { SoundManager } from '../../../utils/sound/SoundManager';
import { DBSync } from '../../../utils/sync/DBSync';
import { tellMicrophoneFailure } from './tellMicrophoneFailure';

/**
 * Milliseconds for repeating a sound of so many seconds; -1 when they are not known.
 * In a review, where one's own voice is an extra, there is less time.
 */
export function getRecordTime(modelSeconds: number, isReview = false): number {
  const { DEFAULT_RECORD_TIME } = CONST;
  const time = modelSeconds === -1 ? DEFAULT_RECORD_TIME : modelSeconds * 1000 + DEFAULT_RECORD_TIME / 3;
  return isReview && time >= DEFAULT_RECORD_TIME ? time / 2 : time;
}

/** The learner's own voice for one card: recorded, heard at once, and heard again as often as one likes. */
export class OwnVoice {
  state: 'none' | 'recording' | 'recorded' | 'playing' = 'none';
  #sound?: Blob;
  /** Ends the recording that runs, or that waits until the learner allows it. */
  #end?: AbortController;
  #isHeardAfterwards = false;
  #playback?: Promise<void>;
  #limitMs?: number;

  /** `onChange` is told of each new state. */
  constructor(readonly onChange: () => void) {}

  /**
   * Call it inside a tap. It ends after `limitMs` at the latest, and is played then. The first limit holds for the card:
   * later on, the sound that was heard last can be the learner's own.
   */
  async record(limitMs: number): Promise<void> {
    if (this.#end && !this.#end.signal.aborted) return;
    const end = new AbortController();
    this.#end = end;
    this.#limitMs ??= limitMs;
    MediaTool.stop();
    try {
      const sound = await recorder.record(end.signal, () => this.#start(end));
      if (!sound) return;
      this.#sound = sound;
      if (this.#isHeardAfterwards) void this.play();
    } catch (error) {
      Logger.error(`Nothing was recorded: ${error}`);
      this.#become(this.#sound ? 'recorded' : 'none');
      if (!end.signal.aborted) tellMicrophoneFailure(error);
      end.abort();
    }
  }

  #start(end: AbortController): void {
    this.#become('recording');
    if (Device.isAndroid) void Util.listAllPermissions().then((granted) => DBSync.updateDevicePermissions(granted));
    const timer = setTimeout(() => this.finish(), this.#limitMs);
    // Not any earlier: a phone pauses the app while it asks for the microphone.
    const stopFollowingPauses = MediaTool.on('soundPaused', () => this.stop());
    // An example that is read out would get into the recording.
    const stopFollowingSpeech = SoundManager.on('playWithSoundSynthesis', () => this.stop());
    end.signal.addEventListener('abort', () => {
      clearTimeout(timer);
      stopFollowingPauses();
      stopFollowingSpeech();
    });
  }

  /** Ends the recording and plays it. */
  finish(): void {
    this.#endRecording(true);
  }

  /** Ends whatever it does, and releases the microphone. What was recorded can still be played. */
  stop(): void {
    this.#endRecording(false);
    if (this.state === 'playing') MediaTool.stop();
  }

  #endRecording(isHeardAfterwards: boolean): void {
    this.#isHeardAfterwards = isHeardAfterwards;
    this.#end?.abort();
    if (this.state === 'recording') this.#become('recorded');
  }

  /** From the beginning, each time. */
  async play(): Promise<void> {
    if (!this.#sound) return;
    const address = URL.createObjectURL(this.#sound);
    const playback = MediaTool.play(address);
    this.#playback = playback;
    this.#become('playing');
    await playback;
    URL.revokeObjectURL(address);
    if (this.#playback === playback) this.#become('recorded');
  }

  #become(state: OwnVoice['state']): void {
    this.state = state;
    this.onChange();
  }
}
