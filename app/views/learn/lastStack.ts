import { CONST } from '../../utils/constants/Constants';
import { LocalParams } from '../../utils/device/LocalParams';
import { Localization } from '../../utils/localization/Localization';
import type { LearningStackOptions } from './LearningStackView';

const PARAM = 'lastStack';
const BY_LEVEL = 'learn/stack';

function addressOf({ mode, id = '', initiator }: LearningStackOptions): string {
  if (mode === CONST.FETCH_MODES.FETCH_CARDS_TO_LEARN) return BY_LEVEL;
  return [BY_LEVEL, ...(initiator ? [id, initiator] : [id]).map(encodeURIComponent)].join('/');
}

/** Which stack the learning session began with. The addresses of its steps do not say, and a reload has to find back to it. */
export const lastStack = {
  remember: (options: LearningStackOptions): void =>
    LocalParams.setAppSpecificParam(PARAM, Localization.getAppVersion(), addressOf(options)),

  address: (): string => String(LocalParams.getAppSpecificParam(PARAM, Localization.getAppVersion()) ?? BY_LEVEL),
};
