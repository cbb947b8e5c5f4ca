import type { Card } from '../../models/Card';
import type { CardSide } from '../../models/CardFacts';
import { audio } from '../../platform/audio';
import { Emitter } from '../../platform/Emitter';
import { CONST } from '../../utils/constants/Constants';
import { Device } from '../../utils/device/Device';
import { MediaTool } from '../../utils/sound/MediaTool';
import { SoundManager } from '../../utils/sound/SoundManager';
import { SoundSynthesis } from '../../utils/sound/SoundSynthesis';
import { sideLanguage } from './sideLanguage';

/**
 * "cut": silenced before its end, or refused by a browser that waits for a tap.
 * Without a voice, a card of the learner's own is "skipped", and one of the course that has no recording is "unplayable".
 */
export type SideEnd = 'heard' | 'cut' | 'skipped' | 'unplayable';

const { ORIGINAL, TRANSLATION } = CONST.LANGUAGE_TYPE;
const BEHIND_LOCK = { playAudioWhenScreenIsLocked: true };

const interfaceLanguage = () => sideLanguage.code(TRANSLATION);

/** Reads the sides of cards aloud, one at a time. */
export class RoadVoice extends Emitter<object> {
  /** Only the interface's language must have a voice: the learned one has its recordings. */
  static init = (): Promise<boolean> => SoundSynthesis.init(interfaceLanguage());

  #isUnlocked = false;

  /** Call it inside a tap: iOS lets a page speak by itself only once it has spoken inside one. */
  unlock(): void {
    if (Device.isIOS && !this.#isUnlocked) void SoundSynthesis.play('audio', { language: interfaceLanguage(), isMuted: true });
    this.#isUnlocked = true;
  }

  /** The promise stays open for a recording that another screen stops, since nobody is told of that. */
  speak(card: Card, { languageType, text }: CardSide): Promise<SideEnd> {
    this.letGo();
    SoundManager.stopCurrentSound();
    return new Promise((end) => {
      this.listenTo(SoundSynthesis, 'speechRefused', () => end('cut'));
      if (languageType === ORIGINAL) this.#playLearned(card, end);
      else void SoundSynthesis.play(text, { language: interfaceLanguage() }).then((isOver) => end(isOver ? 'heard' : 'cut'));
    });
  }

  /** Behind its locked screen an iPhone puts an app to sleep that plays nothing. */
  keepAlive(): void {
    if (Device.isIOS && Device.isNativeShell) SoundManager.playUISound(CONST.SILENT_SOUND_FILE, BEHIND_LOCK);
  }

  /** What is being said goes on to its end. */
  letGo(): void {
    this.stopListening();
    audio.effects.stop();
  }

  #playLearned(card: Card, end: (how: SideEnd) => void): void {
    const isOwn = card.isCreatedByUser() || card.isModifiedByUser();
    if (isOwn && !SoundSynthesis.isAvailableFor(sideLanguage.code(ORIGINAL))) {
      end('skipped');
      return;
    }
    // "soundEnded" follows each of these two, though nothing was heard.
    this.listenTo(MediaTool, 'soundRefused', () => end('cut'));
    this.listenTo(SoundSynthesis, 'voiceMissing', () => end('unplayable'));
    this.listenTo(MediaTool, 'soundEnded', () => end('heard'));
    SoundManager.play(card, BEHIND_LOCK);
  }
}
