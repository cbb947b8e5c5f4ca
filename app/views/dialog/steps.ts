import { CONST } from '../../utils/constants/Constants';
import type { StringKey } from '../../utils/localization/STR';

/** As the address has them: the step may be any text. */
export type DialogOptions = { dialogId: string; step: string };

/** The steps at which a dialog is played, in their order. */
export const playerSteps: Record<string, { title: StringKey; message: StringKey }> = {
  [CONST.MODE_DIALOG_ONLY_AUDIO]: { title: 'DialogStep1', message: 'DialogMsgStep50' },
  [CONST.MODE_DIALOG_AUDIO_OST]: { title: 'DialogStep2', message: 'DialogMsgStep51' },
  [CONST.MODE_DIALOG_AUDIO_TRAD]: { title: 'DialogStep3', message: 'DialogMsgStep52' },
  [CONST.MODE_DIALOG_CHOOSE_TOLEARN]: { title: 'DialogStep4', message: 'DialogMsgStep53' },
};

export const isPlayerStep = (step: string): boolean => Object.hasOwn(playerSteps, step);
