import { CONST } from '../utils/constants/Constants';
import { AppView } from '../views/shell/AppView';
import { navigate } from './navigate';

const steps: string[] = [
  CONST.MODE_DIALOG_ONLY_AUDIO,
  CONST.MODE_DIALOG_AUDIO_OST,
  CONST.MODE_DIALOG_AUDIO_TRAD,
  CONST.MODE_DIALOG_CHOOSE_TOLEARN,
  CONST.MODE_DIALOG_END,
];

/** After a step of an audio dialog: its menu of steps, at the next one, takes the place of the playback in the history. */
export function goToNextDialogStep(step: string, dialogId: string): void {
  const next = steps.includes(step) && steps[steps.indexOf(step) + 1];
  if (!next) return;
  navigate(`dialog/${dialogId}/steps/${next}`, { reload: true }, { replace: true });
  AppView.reloadPage('dialogSteps');
}
