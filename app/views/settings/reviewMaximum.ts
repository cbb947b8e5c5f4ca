import { CONST } from '../../utils/constants/Constants';
import { DynValues } from '../../utils/database/DynValues';
import { configuredMaximum } from '../../utils/database/reviewLimit';
import { LocalParams } from '../../utils/device/LocalParams';
import type { Setting } from './Setting';

/** The most cards of one review. A new number holds for the sitting that is under way too. */
export const reviewMaximum: Setting<number> = {
  get: configuredMaximum,
  set(count) {
    LocalParams.setParam(CONST.PARAM_MAX_CARDS_TO_REVIEW_PER_SESSION_CONFIGURED, count);
    return DynValues.resetReviewLimit();
  },
};
