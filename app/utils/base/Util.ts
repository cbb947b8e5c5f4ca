import { CONST } from '../constants/Constants';
import { getCurrentJokerBreaks } from '../learning/jokerDays';
import * as dates from './dates';
import * as encodings from './encodings';
import { listAllPermissions } from './listAllPermissions';
import * as page from './page';
import * as text from './text';

/** Helpers without state, by topic. */
export const Util = {
  ...dates,
  ...encodings,
  ...page,
  ...text,
  getCurrentJokerBreaks,
  listAllPermissions,

  /** In the learning stack, a card that was never seen counts as one to learn. */
  getClassStateLearningStack(cardType?: number | null) {
    const state = CONST.getClassStateFromType(cardType);
    return state === CONST.STATE_VIRGIN ? CONST.STATE_TOLEARN : state;
  },
};
