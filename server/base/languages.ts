/** What the server writes its mails, pages and certificates in. */
export type Language = 'en' | 'fr';

export const languageOf = (code?: string | null): Language => (code === 'fr' ? 'fr' : 'en');
