import { type Context, Hono } from 'hono';
import { existingAccountOf } from '../accounts/accountOf';
import { Door } from '../base/Door';
import { withForm } from '../base/form';
import type { Mail } from '../mail/Mail';
import { sendMail } from '../mail/sendMail';
import { type Certificate, readCertificate } from './Certificate';
import { certificateTexts } from './certificateTexts';

const door = new Door({ isFair: true });

/** The library is large, and most runs of the server never need it. */
const draw = (c: Context, certificate: Certificate) =>
  door.pass([c], async () => (await import('./drawCertificate')).drawCertificate(certificate));

/** A certificate says what the app has sent: the server checks no figure against the account. */
export const certificates = new Hono()
  .get('/previewCertificate', withForm, async (c) => {
    const certificate = readCertificate(c.var.form);
    return c.body(await draw(c, certificate), 200, {
      'Content-Type': 'application/pdf',
      'Content-Disposition': `inline; filename="${certificateTexts[certificate.language].fileName}"`,
      // In place of the usual policy, under which an app at another address could not frame it.
      'Content-Security-Policy': `base-uri 'none'`,
    });
  })
  .post('/sendEmailPDFCertificate', withForm, async (c) => {
    const certificate = readCertificate(c.var.form);
    await sendMail(await existingAccountOf(c.var.form.address('email_address')), () => mailWith(c, certificate));
    return c.text('OK');
  });

/** Anyone can ask for it, so only the certificate says what the request does. */
async function mailWith(c: Context, certificate: Certificate): Promise<Mail> {
  const { language } = certificate;
  const { mail, fileName } = certificateTexts[language];
  return { ...mail, language, attachment: { filename: fileName, content: await draw(c, certificate) } };
}
