import '../../test/phone';
import { expect, it, vi } from 'vitest';
import { mail } from './mail';

it('no text of a draft can add a recipient, in a browser or on a phone', async () => {
  const address = 'mailto:?subject=Q%26A&body=Hola%0D%0A%26bcc%3Dx';
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  for (const platform of ['web', 'android'] as const) {
    window.phone.become(platform);
    mail.draftText('Q&A', 'Hola\n&bcc=x');
  }
  await expect.poll(() => window.phone.calls).toContainEqual({ plugin: 'AppLauncher', method: 'openUrl', options: { url: address } });
  expect(open).toHaveBeenCalledExactlyOnceWith(address, '_blank', 'noopener');
});
