import type { DialogAnswer, DialogParams } from '../../utils/base/DialogParams';
import { UI } from '../../utils/base/UI';
import { STR } from '../../utils/localization/STR';

/** What ends sooner shows no mask. */
const MASK_AFTER_MS = 300;

/** Whether the account form waits for something. It takes no other action meanwhile. */
export class LoadingState {
  isSet = false;
  #maskTimer?: ReturnType<typeof setTimeout>;

  constructor(readonly onChange: () => void) {}

  set(text = STR.whileLoadingCaption): void {
    clearTimeout(this.#maskTimer);
    this.#maskTimer = setTimeout(() => UI.busy(text), MASK_AFTER_MS);
    this.isSet = true;
    this.onChange();
  }

  unset(): void {
    if (!this.isSet) return;
    clearTimeout(this.#maskTimer);
    UI.idle();
    this.isSet = false;
    this.onChange();
  }

  /** Ends the wait for a dialog. It may never be answered, and the form must stay usable then. */
  ask(params: DialogParams): Promise<DialogAnswer> {
    this.unset();
    return UI.dialog(params);
  }
}
