import { CONST } from '../../utils/constants/Constants';
import { Localization } from '../../utils/localization/Localization';
import { CachedVariable } from '../../utils/variables/CachedVariable';

const FLAG = CONST.VARIABLE.REVERSE_LEARNING_ENABLED;
const FROM_LEVEL = CONST.CHANGE_DIRECTION_FROM_LEVEL_VARIABLE;
const OFF = -1;

const isOffered = (): boolean => !Localization.isLanguageFixed();

function get(): number {
  if (!isOffered() || CachedVariable.get(FLAG) !== true) return OFF;
  return Number(CachedVariable.get(FROM_LEVEL) ?? CONST.CHANGE_DIRECTION_FROM_LEVEL_MAX_LEVEL);
}

const set = (level: number) => Promise.all([CachedVariable.set(FROM_LEVEL, level), CachedVariable.set(FLAG, level > OFF)]);

/** The level from which cards show the learned language first. */
export const reverseDirection = {
  OFF,
  isOffered,
  get,
  set,

  /**
   * Brings the two variables in line with each other and with the course. Where there are none, none are made:
   * they would be newer than a choice made on another device, and undo it with the next sync.
   */
  async settle(): Promise<void> {
    if ([FLAG, FROM_LEVEL].some((name) => CachedVariable.get(name) !== undefined)) await set(get());
  },
};
