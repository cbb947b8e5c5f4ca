import type { Card } from '../../models/Card';
import { clock } from '../../platform/clock';
import { Emitter } from '../../platform/Emitter';
import { Logger } from '../../utils/base/Logger';
import { MediaTool } from '../../utils/sound/MediaTool';
import { SoundManager } from '../../utils/sound/SoundManager';
import { SoundSynthesis } from '../../utils/sound/SoundSynthesis';
import { fetchPlaylist } from './fetchPlaylist';
import type { Playlist } from './Playlist';
import { RoadVoice } from './RoadVoice';
import { roadSettings } from './roadSettings';
import { type SavedPlaylist, savedPlaylist } from './savedPlaylist';

/** The phases of one card, in their order. */
export const ROAD_PHASE = { SHOW_QUESTION: 0, GUESS: 1, SHOW_ANSWER: 2, END: 3 } as const;
const { SHOW_QUESTION, GUESS, SHOW_ANSWER, END } = ROAD_PHASE;

/** After each answer, and after the question at the head of the queue. */
const BREATH_MS = 1500;

type PlayerEvents = {
  change: void;
  /** A card of the course has neither a recording nor a voice. The player has paused at it. */
  unplayable: void;
};

/** Plays a list aloud: the question, a pause to guess, the answer. */
export class RoadPlayer extends Emitter<PlayerEvents> {
  /** Unset while it is fetched, and when that has failed. */
  list?: Playlist;
  hasFailed = false;
  isPlaying = false;
  currentPhase: number = SHOW_QUESTION;
  /** No voice could say the current card in the learned language. */
  isCardSilent = false;
  readonly voice = new RoadVoice();
  readonly #saved = savedPlaylist();
  #isSpeaking = false;
  #questionReadingMs = 0;
  #timer?: ReturnType<typeof setTimeout>;
  /** Changes whenever a phase is given up, so that the late end of its sound does nothing. */
  #playToken = 0;
  #fetches = 0;

  /** Takes up the saved list, if there is one. */
  open = (): Promise<void> => this.#load(this.#saved.read());

  /** Nothing of the old list counts any more. */
  resetCards(): Promise<void> {
    this.#saved.remove();
    return this.#load();
  }

  /** From the question of the current card. After the last one, a new list plays. */
  play(): void {
    if (this.isPlaying) return;
    this.isPlaying = true;
    SoundSynthesis.trigger('hands-free-started');
    this.listenTo(MediaTool, 'soundPaused', () => this.pause());
    this.voice.unlock();
    if (this.hasFailed) void this.open();
    else if (this.list && (this.list.isDone || !this.list.currentCard)) void this.resetCards();
    else this.#startCard();
  }

  /** Keeps the place for the next visit. */
  pause(): void {
    if (this.list) this.#saved.write(this.list.toSaved());
    this.pausePlaying();
  }

  /** The part that is being spoken is not cut off. */
  pausePlaying(): void {
    this.isPlaying = false;
    this.stopListening();
    SoundSynthesis.trigger('hands-free-paused');
    this.#startCard();
  }

  gotoPreviousCard(): void {
    if (!this.list?.hasPrevious) return;
    this.list.goBack();
    this.#startCard();
  }

  /** Another screen has stopped the sound without a word: the side is said again. */
  playOn(): void {
    if (this.#isSpeaking) this.#runPhase();
  }

  close(): void {
    this.#fetches++;
    if (this.isPlaying) this.pause();
    SoundManager.stopCurrentSound();
  }

  async #load(saved?: SavedPlaylist): Promise<void> {
    const fetch = ++this.#fetches;
    this.list = undefined;
    this.hasFailed = false;
    this.#startCard();
    const list = await fetchPlaylist(saved).catch((error) => void Logger.error(`The hands-free list could not be read: ${error}`));
    if (fetch !== this.#fetches) return;
    this.list = list;
    this.hasFailed = !list;
    if (list) this.#saved.write(list.toSaved());
    this.#startCardOrStop();
  }

  #startCardOrStop(): void {
    if (this.isPlaying && (!this.list?.currentCard || this.list.isDone)) this.pause();
    else this.#startCard();
  }

  #startCard(): void {
    this.currentPhase = SHOW_QUESTION;
    this.isCardSilent = false;
    this.#runPhase();
  }

  /** Takes the place of the phase that runs. While the player is paused or has no card, none follows. */
  #runPhase(): void {
    this.#playToken++;
    this.#isSpeaking = false;
    clearTimeout(this.#timer);
    const card = this.list?.currentCard;
    if (!this.isPlaying || !card) this.voice.letGo();
    else if (this.currentPhase === GUESS) this.#advanceAfter(this.#questionReadingMs + roadSettings.thinkingTimeMs.get());
    else void this.#speak(card);
    this.trigger('change');
  }

  async #speak(card: Card): Promise<void> {
    const [token, startMs] = [this.#playToken, clock.now()];
    this.#isSpeaking = true;
    const end = await this.voice.speak(card, this.currentPhase === SHOW_ANSWER ? card.getAnswer() : card.getQuestion());
    if (token !== this.#playToken) return;
    this.#isSpeaking = false;
    if (end === 'heard' || end === 'skipped') return this.#sideEnded(clock.now() - startMs, end === 'skipped');
    this.pause();
    if (end === 'unplayable') this.trigger('unplayable');
  }

  #sideEnded(tookMs: number, wasSilent: boolean): void {
    const isQuestion = this.currentPhase === SHOW_QUESTION;
    if (isQuestion) this.#questionReadingMs = tookMs;
    this.isCardSilent ||= wasSilent;
    this.voice.keepAlive();
    this.trigger('change');
    if (isQuestion && this.list?.queuePointer !== 0) this.#advancePhase();
    else this.#advanceAfter(BREATH_MS);
  }

  #advanceAfter(ms: number): void {
    this.#timer = setTimeout(() => this.#advancePhase(), ms);
  }

  #advancePhase(): void {
    this.currentPhase++;
    if (this.currentPhase === END) {
      this.list?.advance();
      this.#startCardOrStop();
    } else this.#runPhase();
  }
}
