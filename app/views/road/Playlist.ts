import type { Card } from '../../models/Card';
import { clock } from '../../platform/clock';
import { ZoduvaraInterval } from '../../utils/learning/ZoduvaraInterval';
import { CHOOSE_CARDS_MODE } from './roadSettings';
import type { SavedPlaylist } from './savedPlaylist';

type Entry = {
  card: Card;
  heardCount: number;
  /** From then on the card is due again. Unset while no replay is pending. */
  nextRevisionDate?: Date;
};

/** Percent: a bar that has begun is never empty. */
const LEAST_PROGRESS = 3;

/** The order in which the hands-free mode plays its cards: each comes again at growing intervals. */
export class Playlist {
  queuePointer = 0;
  isDone = false;
  readonly #entries: Entry[];
  /** A card stands here once for each time that it is played. */
  #playingQueue: Entry[];

  constructor(
    cards: Card[],
    readonly chooseCardsMode: number,
  ) {
    this.#entries = cards.map((card) => ({ card, heardCount: 0 }));
    this.#playingQueue = [...this.#entries];
  }

  /** Each card gets its saved place back. The others fill the places that have become free. */
  static restore(cards: Card[], chooseCardsMode: number, saved: SavedPlaylist): Playlist {
    const placed = cards.map((_, place) => cards.find((card) => card.id === saved.cards.find(({ idx }) => idx === place)?.id));
    const others = cards.filter((card) => !placed.includes(card));
    const inOrder = placed.flatMap((card) => card ?? others.shift() ?? []);
    const list = new Playlist(inOrder, chooseCardsMode);
    if (inOrder[saved.currentIndex]) list.queuePointer = saved.currentIndex;
    return list;
  }

  get currentCard(): Card | undefined {
    return this.#current?.card;
  }

  get hasPrevious(): boolean {
    return this.queuePointer > 0 && !this.isDone;
  }

  /** Percent. */
  get progress(): number {
    const sum = this.#entries.reduce((total, { heardCount }) => total + ZoduvaraInterval.getProgress(heardCount), 0);
    return Math.max(LEAST_PROGRESS, Math.min(100, sum / (this.#entries.length || 1)));
  }

  /** The current card was heard to its end. */
  advance(): void {
    const heard = this.#current;
    if (!heard) return;
    // Before the card gets its next time, or it would follow itself: keep this order.
    this.#scheduleRevisions();
    heard.heardCount++;
    const isNew = this.chooseCardsMode === CHOOSE_CARDS_MODE.NEW_CARDS;
    heard.nextRevisionDate = ZoduvaraInterval.getNextRevision(new Date(clock.now()), heard.heardCount, isNew);
    if (this.#isAtEnd) this.isDone = true;
    else this.queuePointer++;
  }

  /** The card before counts as not heard that time, and the replay that it had earned goes. */
  goBack(): void {
    this.queuePointer = Math.max(0, this.queuePointer - 1);
    const again = this.#current;
    if (!again) return;
    again.heardCount = Math.max(0, again.heardCount - 1);
    again.nextRevisionDate = undefined;
    this.#playingQueue = this.#playingQueue.filter((entry, place) => place <= this.queuePointer || entry !== again);
  }

  /** Replays are not kept: the place is where the current card first stood. A list that is over begins again at its first card. */
  toSaved(): SavedPlaylist {
    return {
      currentIndex: this.#current && !this.isDone ? this.#entries.indexOf(this.#current) : 0,
      currentProgress: this.progress,
      currentMode: this.chooseCardsMode,
      cards: this.#entries.map(({ card }, idx) => ({ id: card.id, idx })),
    };
  }

  get #current(): Entry | undefined {
    return this.#playingQueue[this.queuePointer];
  }

  get #isAtEnd(): boolean {
    return this.queuePointer >= this.#playingQueue.length - 1;
  }

  /** Due cards come next, the highest id first. Rather than end, the list takes the earliest pending card before its time. */
  #scheduleRevisions(): void {
    const dueMs = (entry: Entry) => Number(entry.nextRevisionDate);
    const pending = this.#entries.filter((entry) => entry.nextRevisionDate).sort((one, other) => one.card.id - other.card.id);
    for (const entry of pending) if (dueMs(entry) < clock.now()) this.#playNext(entry);
    if (!this.#isAtEnd) return;
    const [earliest] = pending.sort((one, other) => dueMs(one) - dueMs(other));
    if (earliest) this.#playNext(earliest);
  }

  #playNext(entry: Entry): void {
    this.#playingQueue.splice(this.queuePointer + 1, 0, entry);
    entry.nextRevisionDate = undefined;
  }
}
