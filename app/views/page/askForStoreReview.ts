import { reviewPrompt } from '../../platform/reviewPrompt';
import { DBDAOStats } from '../../utils/database/DBDAOStats';
import { Device } from '../../utils/device/Device';

/** Who knows so many cards has an opinion of the app. */
const KNOWN_CARDS = 90;

/** For a good moment, on an iPhone. The system decides whether the question shows; a refusal is nothing to tell the learner. */
export async function askForStoreReview(): Promise<void> {
  if (!Device.isIOS || !reviewPrompt.isAvailable()) return;
  if ((await DBDAOStats.get_nbCardKnown()) >= KNOWN_CARDS) await reviewPrompt.request().catch(() => {});
}
