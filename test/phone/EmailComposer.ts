/*
 * Reports a mail account and accepts each message without showing it.
 */
import type { EmailComposerPlugin } from 'capacitor-email-composer';

export default { hasAccount: async () => ({ hasAccount: true }), open: async () => {} } satisfies EmailComposerPlugin;
