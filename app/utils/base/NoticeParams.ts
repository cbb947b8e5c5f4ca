export type NoticeButton = {
  label: string;
  onTap?: () => void;
  /** Without it the notice has gone by the time `onTap` runs. */
  keepsNotice?: boolean;
};

/** All texts are plain. */
export type NoticeParams = {
  title: string;
  message?: string;
  /** In percent. With it the notice has a meter, and its title says that work goes on. */
  progress?: number;
  /** From left to right. */
  buttons?: NoticeButton[];
  /** A box to tick, which hides the notice. */
  tickBox?: { label: string; onTick: () => void };
};

/** The app's one bar at the foot of the screen. It holds nothing back, and the learner can push it away. */
export type Notice = {
  /** Takes the place of what it shows. */
  show(params: NoticeParams): void;
  /** As `show`, but a bar that the learner has pushed away stays away. So it does for the next two. */
  update(params: NoticeParams): void;
  updateTitle(title: string): void;
  updateProgress(percent: number): void;
  hide(): void;
  /** Lies before all that until it is answered. At the cards, whose buttons it would push away, it waits for their end. */
  showFirst(params: NoticeParams): void;
  hideFirst(): void;
};
