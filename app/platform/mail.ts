import type { EmailComposerPlugin } from 'capacitor-email-composer';
import { openOutside } from './openOutside';
import { phonePlugin } from './phonePlugin';

const composer = phonePlugin<EmailComposerPlugin>('EmailComposer');

/** Drafts of e-mails. The learner says to whom, and whether they are sent at all. */
export const mail = {
  /** Plain text, in whatever mail program there is. */
  draftText(subject: string, text: string): void {
    const body = text.replace(/\r?\n/g, '\r\n');
    openOutside(`mailto:?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body)}`);
  },

  /** The phone's own composer, which the two below need. */
  hasComposer: composer.isAvailable,
  hasAccount: async (): Promise<boolean> => (await composer.hasAccount()).hasAccount,
  draftHtml: (subject: string, bodyHtml: string): Promise<void> => composer.open({ subject, body: bodyHtml, isHtml: true }),
};
