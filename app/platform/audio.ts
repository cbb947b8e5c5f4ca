/**
 * How a sound came to its end: by itself; by the system, as for a call; by the app, for another sound too;
 * or before it began, in a browser that waits for the learner's first tap.
 */
export type SoundEnd = 'ended' | 'interrupted' | 'stopped' | 'refused';

/** After so long without progress a sound counts as over. */
const PATIENCE_MS = 4000;

const refusals: Partial<Record<string, SoundEnd>> = { NotAllowedError: 'refused', AbortError: 'interrupted' };

/** Only iOS has such a session. "playback" goes on behind a locked screen, but rules out the microphone. */
function setSession(type: 'playback' | 'auto'): void {
  const { audioSession } = navigator as { audioSession?: { type: string } };
  if (audioSession) audioSession.type = type;
}

/** Plays one sound at a time. All of them sound on one element, as Safari asks for a tap for each new one. */
class AudioPlayer {
  #made?: HTMLAudioElement;
  #path = '';
  #holdsSession = false;
  #watch?: ReturnType<typeof setTimeout>;
  /** Ends the sound that plays now. */
  #finish: (end: SoundEnd | Error) => void = () => {};

  /** Seconds of the sound that was played last; -1 while they are not known. */
  get duration(): number {
    const { duration } = this.#element;
    return Number.isFinite(duration) ? duration : -1;
  }

  /** Starts at once, so that a browser sees the tap behind it. Rejects when the file is missing or cannot be played. */
  play(path: string, rate: number, whenScreenIsLocked = false): Promise<SoundEnd> {
    this.stop();
    this.#holdSession(whenScreenIsLocked);
    return new Promise((resolve, reject) => {
      const finish = (end: SoundEnd | Error) => {
        clearTimeout(this.#watch);
        this.#element.pause();
        this.#holdSession(false);
        if (!(end instanceof Error)) return resolve(end);
        this.#path = '';
        reject(end);
      };
      this.#finish = finish;
      this.#start(path, rate).catch((error: DOMException) => this.#finish === finish && finish(refusals[error.name] ?? error));
    });
  }

  stop = (): void => this.#finish('stopped');

  /** To be called inside a tap: from then on Safari lets code start sounds here. */
  unlock(): void {
    if (this.#element.paused) this.#element.load();
  }

  #holdSession(holds: boolean): void {
    if (holds !== this.#holdsSession) setSession(holds ? 'playback' : 'auto');
    this.#holdsSession = holds;
  }

  #start(path: string, rate: number): Promise<void> {
    const element = this.#element;
    if (path === this.#path) element.currentTime = 0;
    else element.src = path;
    this.#path = path;
    // A new source brings the normal rate back.
    element.playbackRate = rate;
    this.#expectProgress();
    return element.play();
  }

  /** An event can still come from the sound before: what the element says now decides. */
  get #element(): HTMLAudioElement {
    if (this.#made) return this.#made;
    const element = new Audio();
    element.onended = () => element.ended && this.#finish('ended');
    element.onpause = () => element.paused && !element.ended && this.#finish('interrupted');
    element.ontimeupdate = () => this.#expectProgress();
    this.#made = element;
    return element;
  }

  #expectProgress(): void {
    clearTimeout(this.#watch);
    const giveUp = () => this.#finish(this.#element.currentTime > 0 ? 'ended' : new Error('The sound does not load'));
    this.#watch = setTimeout(giveUp, PATIENCE_MS);
  }
}

export const audio = {
  /** What the learner listens to. */
  main: new AudioPlayer(),
  /** Short sounds of the interface, which cut nothing off. */
  effects: new AudioPlayer(),
};

/** Asks by a request of its own, which no player hears of. Only a clear "not found" counts: without a network, the file may be there. */
export const isSoundMissing = (path: string): Promise<boolean> =>
  fetch(path, { method: 'HEAD' }).then(
    ({ status }) => status === 404,
    () => false,
  );

const unlock = () => {
  for (const player of Object.values(audio)) player.unlock();
};
for (const event of ['click', 'keydown']) globalThis.addEventListener?.(event, unlock, { capture: true, once: true });
