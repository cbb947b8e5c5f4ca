import { LocalParams } from '../../utils/device/LocalParams';
import { Localization } from '../../utils/localization/Localization';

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

/**
 * The list that this device goes on with at the next visit. Card ids repeat across courses, so each course has its own,
 * and the answer stays with the one that is active now: a player pauses only after a switch.
 */
export function savedPlaylist() {
  const guestId = Localization.getGuestCourseId();
  const key = guestId ? `${KEY}_${guestId}` : KEY;
  return {
    /** A record without cards, or one that cannot be read, counts as none. */
    read(): SavedPlaylist | undefined {
      try {
        const saved = JSON.parse(`${LocalParams.getParam(key)}`);
        return isUsable(saved) ? saved : undefined;
      } catch {
        return undefined;
      }
    },

    write: (saved: SavedPlaylist): void => LocalParams.setParam(key, JSON.stringify(saved)),
    remove: (): void => LocalParams.removeParam(key),
  };
}
