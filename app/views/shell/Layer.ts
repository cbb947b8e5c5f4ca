import { nothing, render, type TemplateResult } from 'lit-html';
import { keys } from '../../platform/keys';
import { mask } from '../../platform/mask';
import type { DialogAnswer } from '../../utils/base/DialogParams';

/** A quick second tap, such as the one that opened the layer, must not close it. */
const DISCARD_AFTER_MS = 1000;

type Options = {
  /** A tap on the background closes it, once it has stood for a second. */
  canDiscard?: boolean;
  /** What lies behind stays usable, and keeps the focus. */
  avoidBlockUI?: boolean;
  /** What Escape and the phone's back button answer. */
  wayOut?: DialogAnswer;
};

const layers = new Map<string, Layer>();

/** From back to front, which is their order in the page. */
const openLayers = () => [...document.querySelectorAll('[id^="modalContainer"]:not([hidden])')].flatMap(({ id }) => layers.get(id) ?? []);

/** Something that lies over the app until it is answered: a dialog, a sheet, a box. Several can be open, one behind the other. */
export class Layer {
  /** Where the learner was before the first layer took the focus. */
  static #focusedBefore: Element | null = null;

  readonly #id: string;
  #options: Options = {};
  #answer?: (given: DialogAnswer) => void;
  #replace?: () => void;
  #discardTimer?: ReturnType<typeof setTimeout>;

  /** `id` names its container in the page. */
  constructor(id: string) {
    this.#id = id;
    layers.set(id, this);
  }

  static front = (): Layer | undefined => openLayers().at(-1);

  get #el(): HTMLElement {
    return document.getElementById(this.#id)!;
  }

  isOpen = (): boolean => openLayers().includes(this);

  /** Takes the place of what this layer shows. Whoever asked for that gets no answer. */
  show(template: (close: Layer['close']) => TemplateResult, options: Options = {}): Promise<DialogAnswer> {
    this.#replace?.();
    if (!Layer.#blocking()) Layer.#focusedBefore = document.activeElement;
    this.#options = options;
    this.#armBackground(options.canDiscard);
    this.#el.hidden = false;
    this.#el.classList.toggle('is-clear', options.avoidBlockUI === true);
    // Emptied first: what was ticked or chosen the last time must not show now.
    render(nothing, this.#el);
    render(template(this.close), this.#el);
    Layer.#holdBack();
    if (Layer.#blocking() === this) this.#focus();
    return new Promise((answer) => (this.#answer = answer));
  }

  /** Resolves when something else takes the place of what this layer shows now. */
  whenReplaced = (): Promise<void> => new Promise((resolve) => (this.#replace = resolve));

  readonly close = (given: DialogAnswer): void => {
    if (!this.isOpen()) return;
    const hadFocus = Layer.#blocking() === this || this.#el.contains(document.activeElement);
    this.#armBackground(false);
    this.#el.hidden = true;
    Layer.#holdBack();
    if (hadFocus) Layer.#giveFocusBack();
    this.#answer?.(given);
  };

  dismiss = (): void => this.close(this.#options.wayOut ?? 'closed');

  #armBackground(canDiscard = false): void {
    clearTimeout(this.#discardTimer);
    const el = this.#el;
    el.onclick = null;
    if (!canDiscard) return;
    this.#discardTimer = setTimeout(() => {
      el.onclick = ({ target }) => {
        if (target === el) this.close('discard');
      };
    }, DISCARD_AFTER_MS);
  }

  /** A box that may be long has a `tabindex` and takes the focus itself, so that it is read from its start. */
  #focus(): void {
    this.#el.querySelector<HTMLElement>('[tabindex], select, input:checked, .btn-ok')?.focus({ preventScroll: true });
  }

  /** The foremost layer that holds back what lies behind it. */
  static #blocking = (): Layer | undefined => openLayers().findLast((layer) => !layer.#options.avoidBlockUI);

  static #holdBack(): void {
    const open = openLayers();
    const blocking = Layer.#blocking();
    for (const [place, layer] of open.entries()) layer.#el.inert = !!blocking && place < open.indexOf(blocking);
    if (blocking) mask.block();
    else mask.unblock();
  }

  static #giveFocusBack(): void {
    const next = Layer.#blocking();
    if (next) next.#focus();
    else if (Layer.#focusedBefore instanceof HTMLElement) Layer.#focusedBefore.focus({ preventScroll: true });
  }
}

const dismissFront = () => Layer.front()?.dismiss();
keys.bind({ Escape: dismissFront, 'field:Escape': dismissFront }, () => Layer.front() !== undefined);
