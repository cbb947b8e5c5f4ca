/*
 * Accepts both calls for the badge and shows nothing.
 */
import type { BadgePlugin } from '@capawesome/capacitor-badge';

export default { set: async () => {}, clear: async () => {} } satisfies Partial<BadgePlugin>;
