/*
 * Plays the dialogs for sharing and inviting alike: done if the learner agrees, rejected as
 * cancelled if not.
 */
import type { FacebookSharingPlugin } from '../../app/platform/facebookSharing';
import { failure } from './parts/failure';
import { learner } from './parts/learner';

async function showDialog() {
  if (!learner.agrees) throw failure('cancelled');
}

export default { share: showDialog, invite: showDialog } satisfies FacebookSharingPlugin;
