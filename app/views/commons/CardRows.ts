import { render } from 'lit-html';
import { rowCardViewTemplate } from '../../../templates/commons/rowCardViewTemplate';
import { Card } from '../../models/Card';
import type { CardMode, CardState } from '../../utils/constants/cards';
import { SoundManager } from '../../utils/sound/SoundManager';
import { changeShownState } from './changeShownState';
import { storeCardStates } from './storeCardStates';

const rowOf = (button: HTMLElement) => button.closest<HTMLElement>('.cardlist-element')!;

/** The rows of cards in a text, and what their buttons do. */
export class CardRows {
  #cards = new Map<string, Card | null>();

  /** To be called as soon as the rows are drawn: browsers play a sound only at once after the tap. */
  async load(screen: HTMLElement): Promise<void> {
    const ids = Array.from(screen.querySelectorAll<HTMLElement>('.cardlist-element[data-id]'), ({ dataset }) => dataset.id!);
    this.#cards = new Map(await Promise.all(ids.map(async (id) => [id, await Card.load(id)] as const)));
  }

  playSound(button: HTMLElement): void {
    SoundManager.play(this.#cardOf(button));
  }

  /** Moves the card on from the state that its button shows. */
  async changeState(button: HTMLButtonElement, mode?: CardMode): Promise<void> {
    const card = this.#cardOf(button);
    if (!card) return;
    // A second tap waits for the new button.
    button.disabled = true;
    await storeCardStates([card], () => changeShownState(card, button.dataset.state as CardState, mode));
    redraw(rowOf(button), card);
  }

  #cardOf = (button: HTMLElement): Card | undefined => this.#cards.get(rowOf(button).dataset.id!) ?? undefined;
}

function redraw(row: HTMLElement, card: Card): void {
  const fresh = document.createDocumentFragment();
  render(rowCardViewTemplate(card.attributes, Number(row.dataset.index)), fresh);
  const button = fresh.querySelector<HTMLElement>('.cardlist-element-state');
  row.replaceWith(fresh);
  button?.focus();
}
