import { mask } from '../../platform/mask';
import { STR } from '../../utils/localization/STR';

/** The mask of one screen. It always has a limit, since it holds the back button too, and never ends another's mask. */
export class LoadingMask {
  #limit?: ReturnType<typeof setTimeout>;

  show(limitMs: number, text = STR.whileLoadingCaption): void {
    clearTimeout(this.#limit);
    this.#limit = setTimeout(() => this.hide(), limitMs);
    mask.busy(text);
  }

  hide(): void {
    if (this.#limit === undefined) return;
    clearTimeout(this.#limit);
    this.#limit = undefined;
    mask.idle();
  }
}
