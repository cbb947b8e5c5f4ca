import { DynValues } from '../../utils/database/DynValues';
import { Localization } from '../../utils/localization/Localization';
import { whileBusy } from '../commons/whileBusy';

/** Loads the course anew under the mask, and has counts and kept screens follow. When it rejects, the old content is still there. */
export async function rebuildContent(load: () => Promise<void>): Promise<void> {
  await whileBusy(load);
  Localization.trigger('contentUpdated');
  void DynValues.refreshValues();
}
