import type { Account } from '../accounts/accounts';
import type { Language } from '../base/languages';
import { publicUrl } from '../base/publicUrl';
import { mailTexts } from '../mail/mailTexts';
import { sendMail } from '../mail/sendMail';
import { serverStore } from '../store/serverStore';
import { issueLinkToken, type Purpose } from './linkTokens';

/** The link carries the language, so that its page can speak it even when the token is dead. */
export const mailLink = (account: Account, purpose: Purpose, language: Language): Promise<void> =>
  sendMail(account, async () => {
    const token = await serverStore.transaction((run) => issueLinkToken(run, account.uid, purpose));
    return { ...mailTexts[language][purpose], language, link: publicUrl(`account/${purpose}?language=${language}&token=${token}`) };
  });
