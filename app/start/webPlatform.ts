import { User } from '../models/User';
import { mask } from '../platform/mask';
import { settings } from '../platform/settings';
import { Logger } from '../utils/base/Logger';
import { Util } from '../utils/base/Util';
import { DBCreator } from '../utils/database/DBCreator';
import { Localization } from '../utils/localization/Localization';
import { DynSTR } from '../utils/placeholders/DynSTR';
import { askInTurn } from '../views/shell/askInTurn';
import { DialogBox } from '../views/shell/DialogBox';

// What only the frame of the companion site needs at the start.

const RELOAD_MASK_MS = 30_000;

/** The site passes the learner's account in the frame's address. One that is stored already stays. */
export async function initWebPlatform(): Promise<void> {
  const email = Util.getParameterByName('user').toLowerCase();
  const emailHash = Util.getParameterByName('email_hash');
  const stored = DynSTR.get_UserEmail();
  if (email) User.setDefaultEmail(email);
  if (!email || (stored && stored !== email)) return;
  if (!stored) await DynSTR.set_UserEmail(email);
  if (emailHash && !(await DynSTR.get_UserPassword())) await DynSTR.set_UserPassword(`email_hash:${emailHash}`);
}

/** On a test deployment, authors can try the content that they are working on. They read English, whatever the course. */
export async function offerLatestContent(): Promise<void> {
  const { testDeploymentMarker } = settings;
  // Not in the query, where it could be a part of the learner's e-mail address.
  const address = location.origin + location.pathname;
  if (!testDeploymentMarker || !address.includes(testDeploymentMarker) || Localization.LOCALIZED.B2B) return;
  const message = 'Do you want to load the latest content from ZorvContent?';
  if ((await askInTurn({ message, btnOK: 'Yes, sure!', btnNO: 'No, thanks!' })) === 'ok') await reloadContent();
}

export async function reloadContent(): Promise<void> {
  mask.busy('Loading latest content...', RELOAD_MASK_MS);
  let message = 'Successfully updated content!';
  try {
    await DBCreator.loadLatestContent();
  } catch (error) {
    Logger.error(`The latest content was not loaded: ${error}`);
    message = 'Unable to get latest content!';
  }
  mask.idle();
  void DialogBox.show({ message });
}
