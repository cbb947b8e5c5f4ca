/*
 * Holds back the questions while a greeting plays, then lets them appear.
 */
import { PageMixin } from '../PageMixin';

const GREETING_AFTER_MS = 2000;
const GREETING_MS = 1500;

/** The app says hello, and only then what it wants. */
export class WelcomeViewMixin extends PageMixin {
  static override isActive = (_content: string, tags: string): boolean => tags.includes('welcome-page');

  override render(): void {
    this.#holdBackQuestions(true);
    this.after(GREETING_AFTER_MS, () => this.find('.wizard-content')?.classList.add('animate'));
    // Both timers start together, so the spans are added: the questions come after 2000 + 1500 =
    // 3500 ms, not 1500 ms after the call.
    this.after(GREETING_AFTER_MS + GREETING_MS, () => this.#holdBackQuestions(false));
  }

  #holdBackQuestions(isHeld: boolean): void {
    for (const question of this.view.el.querySelectorAll('.action-question')) question.classList.toggle('is-held-back', isHeld);
  }
}
