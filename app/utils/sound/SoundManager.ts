import { audio, isSoundMissing } from '../../platform/audio';
import { Emitter } from '../../platform/Emitter';
import { CONST } from '../constants/Constants';
import { CardType } from '../database/CardType';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';
import { MediaTool, type SoundOptions } from './MediaTool';
import { SoundDownloader } from './SoundDownloader';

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
    if (!fitsRecording(card) || !isPackaged(card)) return;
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
    const playOptions = { ...options, playbackRate: this.getPlaybackRate(), standIn };
    if (!fitsRecording(card) || this.#missing.has(path)) standIn();
    else if (isPackaged(card)) void MediaTool.play(path, playOptions);
    else void MediaTool.playWhenFound(findDownloaded(card), playOptions);
  }

  /** Whether a recording of the very text is at hand. One that the learner kept for a changed text does not count. */
  async hasSound(card: CardWithSound): Promise<boolean> {
    if (card.isCreatedByUser() || card.isModifiedByUser()) return false;
    return Device.isWeb || isLite(card) || SoundDownloader.soundExists(getSoundName(card.id));
  }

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

const isLite = (card: CardWithSound): boolean => card.attributes.flags === 'LITE';

/** A browser finds every sound beside the page. A phone's app brings along the "LITE" ones at most. */
const isPackaged = (card: CardWithSound): boolean => Device.isWeb || (isLite(card) && (Device.isAndroid || Localization.isContainerApp()));

/** A recording that comes with the phone's app. When it fails in a dialog, no synthetic voice takes over the part. */
const isShippedRecording = (card: CardWithSound): boolean =>
  Device.isNativeShell && isPackaged(card) && card.attributes.typeCard !== CardType.TYPE.NO_SOUND && fitsRecording(card);

const getSoundName = (cardId: number): string => `${Localization.LOCALIZED.LANGUAGE_ORIGINAL}_${cardId}.mp3`;
const getInternalSoundPath = (cardId: number): string =>
  `data/assets/sounds/${Localization.LOCALIZED.LANGUAGE_ORIGINAL}/sound/${getSoundName(cardId)}`;

function findDownloaded(card: CardWithSound): Promise<string | undefined> {
  const isGenerated = !!card.attributes.typeCard?.includes('GENERATED');
  return SoundDownloader.findSound(getSoundName(card.id), { isLite: isLite(card), isGenerated });
}

export const SoundManager = new AppSounds();
