import type { BadgePlugin } from '@capawesome/capacitor-badge';
import { phonePlugin } from './phonePlugin';

const plugin = phonePlugin<BadgePlugin>('Badge');

/** The number on the app's icon on a phone. */
export const appBadge = {
  isAvailable: plugin.isAvailable,
  set: (count: number): Promise<void> => plugin.set({ count }),
  clear: (): Promise<void> => plugin.clear(),
};
