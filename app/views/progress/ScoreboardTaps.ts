import { Util } from '../../utils/base/Util';

const LEAST_TAPS = 3;
const LEAST_SECONDS = 5;

/** A game service may fail without a word. Who keeps tapping has not seen the scoreboards. */
export class ScoreboardTaps {
  #timesSeconds: number[] = [];

  /** Counts a tap, and answers whether it is time for help. After that the count starts again. */
  needsHelp(isDialogOpen: boolean): boolean {
    const now = Util.nowInSeconds();
    const taps = this.#timesSeconds.push(now);
    if (taps < LEAST_TAPS || isDialogOpen || now - this.#timesSeconds[0]! < LEAST_SECONDS) return false;
    this.#timesSeconds = [];
    return true;
  }
}
