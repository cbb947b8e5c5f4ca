import { LocalParams } from '../../utils/device/LocalParams';

export type SavedPlaylist = {
  /** The `idx` of the card to go on with. */
  currentIndex: number;
  currentProgress: number;
  currentMode: number;
  cards: { id: number; idx: number }[];
};

const KEY = 'road_playinglist';

const isUsable = ({ currentIndex, cards }: SavedPlaylist): boolean =>
  Number.isInteger(currentIndex) && cards.length > 0 && cards.every(({ id, idx }) => Number.isInteger(id) && Number.isInteger(idx));

/** The list that this device goes on with at the next visit. */
export const savedPlaylist = {
  /** A record without cards, or one that cannot be read, counts as none. */
  read(): SavedPlaylist | undefined {
    try {
      const saved = JSON.parse(`${LocalParams.getParam(KEY)}`);
      return isUsable(saved) ? saved : undefined;
    } catch {
      return undefined;
    }
  },

  write: (saved: SavedPlaylist): void => LocalParams.setParam(KEY, JSON.stringify(saved)),
  remove: (): void => LocalParams.removeParam(KEY),
};
