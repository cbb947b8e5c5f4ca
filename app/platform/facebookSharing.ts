import { phonePlugin } from './phonePlugin';

/** What a shell's native side has to offer. Each dialog rejects with the code "cancelled" when the learner backs out. */
export interface FacebookSharingPlugin {
  share(options: { address: string }): Promise<void>;
  invite(options: { address: string }): Promise<void>;
}

export const facebookSharing = phonePlugin<FacebookSharingPlugin>('FacebookSharing');
