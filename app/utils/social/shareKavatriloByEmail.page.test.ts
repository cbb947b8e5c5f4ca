import '../../../test/phone';
import { beforeEach, expect, it } from 'vitest';
import strings from '../../../course/strings/en.json';
import type { DialogParams } from '../base/DialogParams';
import { UI } from '../base/UI';
import { openTestCourse } from '../database/testCourse';
import { replaceStrings } from '../localization/STR';
import { shareKavatriloByEmail } from './shareKavatriloByEmail';

const { phone } = window;
const composer = { ...phone.plugins.EmailComposer };
const optionsOf = (wanted: string) => phone.calls.find(({ method }) => method === wanted)?.options;
let told: DialogParams[];

beforeEach(async () => {
  told = [];
  UI.dialog = async (params) => (told.push(params) ? 'ok' : 'no');
  phone.calls.length = 0;
  Object.assign(phone.plugins.EmailComposer!, composer);
  replaceStrings({ ...strings, shareMsgEmailPlain: '<p>Q&amp;A<br />in <span class="originalLngName"></span></p><p><b>Come!</b></p>' });
  await openTestCourse({ localized: { TYPE_VERSION: 'vorl' } });
  phone.become('ios');
});

it('Android gets a text with line breaks, without tags or entities', async () => {
  phone.become('android');
  await shareKavatriloByEmail();
  const body = encodeURIComponent('Q&A\r\nin Business Spanish\r\n\r\nCome!');
  await expect.poll(() => optionsOf('openUrl')).toEqual({ url: `mailto:?subject=KavaTrilo&body=${body}` });
});

it("an iPhone's composer gets markup", async () => {
  await shareKavatriloByEmail();
  expect(optionsOf('open')).toEqual({ subject: 'KavaTrilo', isHtml: true, body: expect.stringMatching(/^<p>Hi!.*>Business Spanish</) });
});

it.each([
  ['has no account', async () => ({ hasAccount: false }), strings.noEmailAccountConfigured],
  ['fails', () => Promise.reject(new Error('No')), strings.thereIsAPb],
])('an iPhone whose composer %s says so', async (_, hasAccount, message) => {
  phone.plugins.EmailComposer!.hasAccount = hasAccount;
  await shareKavatriloByEmail();
  expect([told, optionsOf('open')]).toEqual([[{ title: strings.sendEmailTitle, message }], undefined]);
});
