import { mask } from '../platform/mask';
import { Localization } from '../utils/localization/Localization';
import { STR } from '../utils/localization/STR';
import { Tutorial } from '../utils/social/Tutorial';
import { AppView } from '../views/shell/AppView';

/** The screen from which the language is changed draws itself anew; here is what the rest of the app does. */
export function followLanguageChanges(): void {
  Localization.on('rebuildingContent', (isBusy) => (isBusy ? mask.busy(STR.whileLoadingCaption) : mask.idle()));
  // The screens that are kept for the way back hold cards and texts in the old language.
  Localization.on('STRChanged', () => AppView.reloadKeptPages());
  Localization.on('STRChanged', () => Tutorial.init());
  Localization.on('APPChangeRefreshUI', () => {
    AppView.reloadKeptPages();
    AppView.nextTransition.prefetched = undefined;
  });
  Localization.on('contentUpdated', () => AppView.reloadKeptPages());
}
