import { STR } from '../../utils/localization/STR';
import { DialogBox } from '../shell/DialogBox';

/** The voice starts only after it was announced. */
const SILENCE_AFTER_MS = 100;
const CLOSE_AFTER_MS = 4000;

/** Tells the learner on iOS that a dialog is not played by the synthetic voice. */
export class SpeechNotice {
  #timers: ReturnType<typeof setTimeout>[] = [];

  /** `leave` runs once the notice is answered or has stood long enough, unless it was withdrawn. */
  async show(silence: () => void, leave: () => void): Promise<void> {
    this.withdraw();
    const timers = [setTimeout(silence, SILENCE_AFTER_MS), setTimeout(DialogBox.hide, CLOSE_AFTER_MS)];
    this.#timers = timers;
    await DialogBox.show({ title: STR.menuDialog, message: STR.dialogNotAvailableWithSynthesisVoice });
    if (this.#timers !== timers) return;
    this.withdraw();
    leave();
  }

  withdraw(): void {
    if (!this.#timers.length) return;
    for (const timer of this.#timers) clearTimeout(timer);
    this.#timers = [];
    DialogBox.hide();
  }
}
