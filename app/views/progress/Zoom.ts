import { DAY_MS } from '../../utils/base/dates';
import type { TimeRange } from '../commons/Plot';

/** Closer than this there is nothing more to see: a day has one point. */
const LEAST_SPAN_MS = 2 * DAY_MS;
/** Of the width. Less is a click with a shaky hand, or two fingers that are one. */
const LEAST_DISTANCE = 0.02;

/** The part of a graph's time that is on show. Places run from 0 at the left edge of the picture to 1 at the right one. */
export class Zoom {
  range: TimeRange;
  /** What the mouse has dragged over so far. */
  selection?: TimeRange;
  #dragStart?: number;
  /** Each finger holds on to the time that it came down on. */
  readonly #fingers = new Map<number, { place: number; timeMs: number }>();

  constructor(readonly whole: TimeRange) {
    this.range = whole;
  }

  get isZoomed(): boolean {
    return spanOf(this.range) < spanOf(this.whole);
  }

  reset(): void {
    this.range = this.whole;
  }

  /** About the middle. A factor below 1 comes closer. */
  scale(factor: number): void {
    this.#show(this.#timeAt(0.5), 0.5, spanOf(this.range) * factor);
  }

  startDrag(place: number): void {
    this.#dragStart = place;
  }

  putFinger(id: number, place: number): void {
    this.#fingers.set(id, { place, timeMs: 0 });
    for (const finger of this.#fingers.values()) finger.timeMs = this.#timeAt(finger.place);
  }

  /** Answers whether the picture may have changed. */
  move(id: number, place: number): boolean {
    const finger = this.#fingers.get(id);
    if (!finger) return this.#drag(place);
    finger.place = place;
    return this.#pinch();
  }

  /** A finger is lifted, or the mouse lets go. */
  release(id: number): void {
    if (this.selection) this.#show((this.selection.fromMs + this.selection.toMs) / 2, 0.5, spanOf(this.selection));
    this.cancel(id);
  }

  cancel(id: number): void {
    this.#fingers.delete(id);
    this.#dragStart = undefined;
    this.selection = undefined;
  }

  #drag(place: number): boolean {
    if (this.#dragStart === undefined) return false;
    const [left, right] = [Math.min(this.#dragStart, place), Math.max(this.#dragStart, place)];
    this.selection = right - left < LEAST_DISTANCE ? undefined : { fromMs: this.#timeAt(left), toMs: this.#timeAt(right) };
    return true;
  }

  #pinch(): boolean {
    const [one, other] = this.#fingers.values();
    if (!one || !other) return false;
    const distance = Math.max(LEAST_DISTANCE, Math.abs(one.place - other.place));
    this.#show((one.timeMs + other.timeMs) / 2, (one.place + other.place) / 2, Math.abs(one.timeMs - other.timeMs) / distance);
    return true;
  }

  #timeAt = (place: number): number => this.range.fromMs + place * spanOf(this.range);

  /** Puts a time at a place, as far as the whole allows. */
  #show(timeMs: number, place: number, wantedSpanMs: number): void {
    const spanMs = Math.round(Math.min(spanOf(this.whole), Math.max(LEAST_SPAN_MS, wantedSpanMs)));
    const fromMs = Math.round(Math.min(this.whole.toMs - spanMs, Math.max(this.whole.fromMs, timeMs - place * spanMs)));
    this.range = { fromMs, toMs: fromMs + spanMs };
  }
}

const spanOf = ({ fromMs, toMs }: TimeRange): number => toMs - fromMs;
