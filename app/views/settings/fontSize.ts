import { CONST } from '../../utils/constants/Constants';
import { LocalParams } from '../../utils/device/LocalParams';
import { MediaQuery } from '../../utils/device/MediaQuery';
import type { Setting } from './Setting';

/** Of cards and texts, in pixels. */
export const fontSize: Setting<number> = {
  get: () => Number.parseInt(LocalParams.getFontSize() ?? '', 10) || MediaQuery.getDefaultFontSize(),
  set(wanted) {
    const size = Math.min(Math.max(wanted, CONST.MIN_FONT_SIZE), CONST.MAX_FONT_SIZE);
    LocalParams.setFontSize(size);
    document.documentElement.dataset.fontsize = `${size}`;
  },
};
