import { STR } from '../../utils/localization/STR';
import { DialogBox } from '../shell/DialogBox';

/** For the taps in a list: one on a locked card, page or dialog says why nothing opens. */
export function showBonusLocked({ target }: Event): void {
  if ((target as Element).closest('.bonusLocked')) void DialogBox.show({ title: STR.BonusCat, message: STR.lockedBonusMSG });
}
