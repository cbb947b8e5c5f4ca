import { Emitter } from '../../platform/Emitter';

export type Tooltip = {
  target: Element;
  content: string;
  placement?: 'top' | 'right' | 'bottom';
  /** It is not remembered as shown. */
  alwaysShow?: boolean;
};

/** What the screens with cards tell, for tips that come and go with a card. */
type TutorialEvents = { turnCard: void; nextCard: void };

/** Tips at the first use of a control. The app has none yet: every call answers as if they were switched off. */
export const Tutorial = Object.assign(new Emitter<TutorialEvents>(), {
  init(): void {},
  /** Appends a tip to a collection, whose tips are shown one at a time. */
  addTooltip(_id: string, _tooltip: Tooltip, _collection: string): void {},
  prepareFirstUseTooltip(_tooltip: Tooltip): void {},
  prepareFirstAppSwitchUseTooltip(_tooltip: Tooltip): void {},
  prepareDashboardTooltip(): void {},
  prepareReviewCounterTooltip(_tooltip: Tooltip): void {},
  prepareNonLatinKeyboardTooltip(_tooltip: Tooltip): void {},
  prepareExploreTooltips(): void {},
  prepareFavouritesTooltip(_id: string, _tooltip: Tooltip): void {},
  /** `id` names a tip, or with a leading "#" the page whose tips are due. */
  displayTooltip(_id: string): void {},
  cleanAndDisplayTooltip(_id: string): void {},
  cleanCurrentTooltip(): void {},

  prepareTTSOnExamplesTooltip(_target: Element): void {},
  prepareTranscriptAlphabetExplanationTooltip(_target: Element): void {},
  showDelayedTooltip(_id: string, _delayMs: number): void {},
});
