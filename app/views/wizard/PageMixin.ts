import { Emitter } from '../../platform/Emitter';
import type { StartWizardView } from './StartWizardView';

export type PageMixinClass = { new (view: StartWizardView): PageMixin; isActive(content: string, tags: string): boolean };

/** What a page of the wizard does beyond showing its text. A marker in the page switches it on, and it lives as long as the page. */
export abstract class PageMixin extends Emitter<object> {
  /** Counts wherever it stands in the page's markup. */
  static readonly marker: string;

  readonly #life = new AbortController();

  constructor(protected readonly view: StartWizardView) {
    super();
  }

  static isActive(content: string, _tags: string): boolean {
    // biome-ignore lint/complexity/noThisInStatic: each mixin has a marker of its own
    return content.includes(this.marker);
  }

  /** Phase: loads what the page needs. The page before it is still on show. */
  prepare?(): Promise<void>;
  /** Phase: the page's text is in the panel. */
  render?(): void | Promise<void>;
  /** Phase: the move to the page has ended. */
  shown?(): void;
  /** Phase: the learner wants to go on. Resolves to whether the wizard may. */
  beforeNext?(): Promise<boolean>;

  /** Phase: the learner has left the page. */
  close(): void {
    this.#life.abort();
    this.stopListening();
  }

  protected find = (selector: string): HTMLElement | null => this.view.el.querySelector(selector);

  protected after(ms: number, step: () => void): void {
    const timer = setTimeout(() => this.#life.signal.aborted || step(), ms);
    this.#life.signal.addEventListener('abort', () => clearTimeout(timer));
  }

  /** For the controls that come with the page's text. */
  protected onTap(selector: string, act: (control: HTMLElement) => unknown): void {
    const onClick = (tap: Event) => {
      const control = (tap.target as Element).closest<HTMLElement>(selector);
      if (control) act(control);
    };
    this.view.el.addEventListener('click', onClick, { signal: this.#life.signal });
  }
}
