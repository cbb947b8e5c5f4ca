import { pushCampaigns } from '../../platform/pushCampaigns';
import { Logger } from '../base/Logger';
import { Util } from '../base/Util';

/** Push messages follow the interface language that the learner has chosen. Never rejects: nothing depends on it. */
export async function changeTranslation(language: string): Promise<void> {
  if (!pushCampaigns.isAvailable()) return;
  await pushCampaigns.setLanguage({ locale: Util.getLanguageAndRegion(language) }).then(
    () => Logger.debug('success!'),
    () => Logger.warn('error'),
  );
}
