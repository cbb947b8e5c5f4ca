import { CONST } from './Constants';
import * as dates from './util/dates';
import * as encodings from './util/encodings';
import { getCurrentJokerBreaks } from './util/jokerDays';
import * as page from './util/page';
import * as text from './util/text';

/** Helpers without state, by topic. */
export const Util = {
  ...dates,
  ...encodings,
  ...page,
  ...text,
  getCurrentJokerBreaks,

  /** In the learning stack, a card that was never seen counts as one to learn. */
  getClassStateLearningStack(cardType?: number | null) {
    const state = CONST.getClassStateFromType(cardType);
    return state === CONST.STATE_VIRGIN ? CONST.STATE_TOLEARN : state;
  },
};
