import { CONST } from '../../utils/constants/Constants';
import { SoundManager } from '../../utils/sound/SoundManager';
import { CardRows } from '../commons/CardRows';
import { View } from '../shell/View';
import { pageTaps } from './pageTaps';

/** A screen with markup from outside the code, whose links and buttons say by their class what they do. */
export abstract class TextView<Options extends object = object, Events extends object = object> extends View<Options, Events> {
  readonly cardRows = new CardRows();
  /** The page of the course that is shown. Texts from elsewhere have none. */
  readonly pageId?: string;

  override deactivate(): void {
    SoundManager.stopCurrentSound();
  }

  readonly onTap = (event: Event): void => {
    for (const [selector, act] of Object.entries(pageTaps)) {
      const element = (event.target as Element).closest<HTMLElement>(selector);
      if (element) return void act({ event, element, view: this });
    }
  };

  /** In a lesson, whose cards are learned from its own button, a card under review can be set aside too. */
  get cardMode() {
    const isLesson = this.el.querySelector(`.btn-blue[href^="#learn/stack/${CONST.COMMON_CLASSES_CARDS_IN_PAGE.LEARN_PAGE_CARDS}/"]`);
    return isLesson ? CONST.CARD_MODE_DETAILS : undefined;
  }
}
