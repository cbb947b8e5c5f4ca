import { Variable } from '../../utils/variables/Variable';

/** Where the cards of a list come from. The numbers are stored. */
export const CHOOSE_CARDS_MODE = { NEW_CARDS: 0, LEARNT_CARDS: 1, FAVOURITE_CARDS: 2 } as const;

function wholeNumber(name: string, standard: number) {
  return {
    get(): number {
      const stored = Number.parseInt(`${Variable.getValue(name)}`, 10);
      return Number.isNaN(stored) ? standard : stored;
    },
    set: (value: number): Promise<void> => Variable.setValue(name, value),
  };
}

/** What the learner has chosen for the hands-free mode. */
export const roadSettings = {
  cardCount: wholeNumber('audio-mode-card-count', 50),
  chooseCardsMode: wholeNumber('audio-mode-choose-card-mode', CHOOSE_CARDS_MODE.NEW_CARDS),
  thinkingTimeMs: wholeNumber('audio-mode-thinking-time', 1000),
};
