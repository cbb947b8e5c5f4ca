export type Side = 'top' | 'right' | 'bottom' | 'left';

export type TipParams = {
  id: string;
  /** It points at one of them beside which it covers nothing, or else at the first. */
  targets: Element[];
  title?: string;
  /** Markup, which the bubble cleans. */
  content: string;
  /** Where the bubble stands if there is room. */
  placement: Side;
  /** The learner has closed it. */
  onClose?: () => void;
};

/** The bubble of the first-use tips. There is one at a time. */
export type Tips = {
  show(params: TipParams): void;
  hide(): void;
  shownId(): string | undefined;
  /** The learner can see the element, and nothing lies over the app. */
  canPointAt(target: Element): boolean;
};
