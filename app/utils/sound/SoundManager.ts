import { audio, isSoundMissing } from '../../platform/audio';
import { Emitter } from '../../platform/Emitter';
import { CONST } from '../constants/Constants';
import { CardType } from '../database/CardType';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';
import { MediaTool, type SoundOptions } from './MediaTool';

/** What the sound of a card depends on. The `Card` model has it all. */
type CardWithSound = {
  id: number;
  attributes: { original: string; flags?: string | null; typeCard?: string | null };
  isCreatedByUser(): boolean;
  isModifiedByUser(): boolean;
  preserveOriginalSoundWhenModifiedByUser(): boolean;
};

type SoundEvents = {
  /** A text is about to be spoken in place of a recording. */
  playWithSoundSynthesis: void;
  /** The player of dialogs is left: its last line is neither heard to its end nor spoken late. */
  dialogEnded: void;
};

/** The sounds of cards and of the interface. `MediaTool` tells when a card's sound is over. */
class AppSounds extends Emitter<SoundEvents> {
  readonly #missing = new Set<string>();

  constructor() {
    super();
    this.on('dialogEnded', () => this.stopCurrentSound());
  }

  /** For a card that is about to be shown. Some browsers only speak inside a tap, so it has to be known before that its file is missing. */
  async checkIfFileExists(card: CardWithSound): Promise<void> {
    if (!fitsRecording(card)) return;
    const path = getInternalSoundPath(card.id);
    if (await isSoundMissing(path)) this.#missing.add(path);
    else this.#missing.delete(path);
  }

  /** Call it inside the learner's tap. What has no recording is spoken, unless another sound or a stop has come first. */
  play(card: CardWithSound | undefined, options: SoundOptions = {}, fromDialogs = false): void {
    if (!card) return;
    const standIn = () =>
      fromDialogs && isShippedRecording(card) ? MediaTool.pause() : this.playWithSoundSynthesis(card.attributes.original);
    const path = getInternalSoundPath(card.id);
    if (fitsRecording(card) && !this.#missing.has(path))
      void MediaTool.play(path, { ...options, playbackRate: this.getPlaybackRate(), standIn });
    else standIn();
  }

  /** Whether the course has a recording of the very text. One that the learner kept for a changed text does not count. */
  hasSound = (card: CardWithSound): boolean => !card.isCreatedByUser() && !card.isModifiedByUser();

  playWithSoundSynthesis(text: string): void {
    this.trigger('playWithSoundSynthesis');
    MediaTool.playWithSoundSynthesis(text);
  }

  /** Such a sound cuts nothing off, and nobody hears of its end. */
  playUISound(fileName: string, { playAudioWhenScreenIsLocked }: SoundOptions = {}): void {
    audio.effects.play(`data/assets/uisounds/${fileName}`, this.getPlaybackRate(), playAudioWhenScreenIsLocked).catch(() => {});
  }

  stopCurrentSound = (): void => MediaTool.stop();

  /** Of recordings, from 0.1 to 1. */
  getPlaybackRate = (): number => Number(LocalParams.getParam(CONST.AUDIO_PLAYBACK_RATE_VARIABLE)) || 1;

  setPlaybackRate = (rate: number): void => LocalParams.setParam(CONST.AUDIO_PLAYBACK_RATE_VARIABLE, rate);
}

const fitsRecording = (card: CardWithSound): boolean => !card.isCreatedByUser() && card.preserveOriginalSoundWhenModifiedByUser();

/** A recording that comes with the phone's app. When it fails in a dialog, no synthetic voice takes over the part. */
function isShippedRecording(card: CardWithSound): boolean {
  const { flags, typeCard } = card.attributes;
  const shipsSounds = Device.isNativeShell && (Device.isAndroid || Localization.isContainerApp());
  return shipsSounds && flags === 'LITE' && typeCard !== CardType.TYPE.NO_SOUND && fitsRecording(card);
}

function getInternalSoundPath(cardId: number): string {
  const { LANGUAGE_ORIGINAL: learned } = Localization.LOCALIZED;
  return `data/assets/sounds/${learned}/sound/${learned}_${cardId}.mp3`;
}

export const SoundManager = new AppSounds();
