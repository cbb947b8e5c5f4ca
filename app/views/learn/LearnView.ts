import { View } from '../shell/View';
import type { LearnFace, LearnFaceClass } from './LearnFace';
import { SessionEnd } from './SessionEnd';
import { StepsMenu } from './StepsMenu';

export type LearnOptions = {
  /** A learning step or "review". Addresses can be typed, so it may be any text. */
  step: string;
  /** True at the end of a session, false for the menu between its steps. */
  finished: boolean;
  /** Steps that the cards do not have, as the route carries them: "none", "3" or "1:3". */
  ignoreSteps: string;
};

/** The way through a learning session: the menu of its steps, and the screen that ends it. */
export class LearnView extends View<LearnOptions> {
  static override readonly panel = 'learn';

  readonly #face: LearnFace;

  constructor(options: LearnOptions) {
    super(options);
    const Face: LearnFaceClass = options.finished ? SessionEnd : StepsMenu;
    this.#face = new Face(this);
  }

  prepare(): void | Promise<void> {
    return this.#face.prepare();
  }

  override partialRefresh(): void {
    this.#face.refresh();
  }

  override async beforeQuit(nextRoute: string): Promise<boolean> {
    return (await this.#face.beforeQuit?.(nextRoute)) ?? true;
  }

  override deactivate(): void {
    this.#face.leave?.();
  }

  override onClose(): void {
    this.#face.close?.();
  }
}
