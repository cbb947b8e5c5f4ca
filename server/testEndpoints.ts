import { randomUUID } from 'node:crypto';

/** For tests: a request. `fields` are the form of a POST that has no `body`, else the query. */
export type Sent = {
  path?: string;
  fields?: Record<string, string | undefined>;
  body?: string;
  as?: [address: string, credential: string];
};

/** What is wrong, what differs from the sound request, and the status; a text is the empty answer that comes with 200. */
export type Fault = [what: string, change: Sent, answer: number | string];

export const [ANA, BEA, CLEO] = ['ana@school.example', 'bea@school.example', 'cleo@school.example'];

/** Whatever opens an account has this in it. */
export const SECRET = 'sesame';
export const PASSWORD = `${SECRET}-password`;
export const tokenOf = (address: string) => `token:${SECRET}-${address[0]}`;
export const linkToken = (purpose: string) => `${SECRET}-${purpose}`;
export const FACEBOOK_TOKEN = `${SECRET}-facebook`;

/** In Bea's rows and in the files that no address serves. */
export const PRIVATE = 'private-matter';
export const CURSOR_OF_BEA = randomUUID();

const long = (bytes: number) => 'x'.repeat(bytes);
const deep = `{"a":${'['.repeat(7800)}${']'.repeat(7800)}}`;
const json = (value: unknown): Sent => ({ body: JSON.stringify(value) });

const field = (name: string, value: string, answer: Fault[2] = 422): Fault => [
  `${name} is ${JSON.stringify(value.slice(0, 30))}`,
  { fields: { [name]: value } },
  answer,
];
const without = (name: string, answer: Fault[2] = 422): Fault => [`no ${name}`, { fields: { [name]: undefined } }, answer];
const at = (path: string, answer: Fault[2] = 404): Fault => [path.slice(0, 80), { path }, answer];
const badAddress = (name: string) => [without(name), ...['ana', `\0${ANA}`, long(300) + ANA].map((value) => field(name, value))];
const badPassword = [without('password'), field('password', 'abc'), field('password', tokenOf(ANA))];
const oversized = field('more', long(20_000), 413);
const notAForm: Fault = ['no form', { body: '{"%":\0' }, 422];
const deadLink = (other: string) => [without('token', 410), field('token', '\0', 410), field('token', linkToken(other), 410)];

const strangers: Fault[] = [
  ['no credentials', { as: undefined }, 401],
  ["Ana's token under Bea's address", { as: [BEA, tokenOf(ANA)] }, 401],
  ["Ana's password under Bea's address", { as: [BEA, PASSWORD] }, 401],
  ['a forged word of the companion site', { as: [BEA, `email_hash:${'0'.repeat(64)}`] }, 401],
  ['a zero in the address', { as: ['\0', PASSWORD] }, 401],
];

// Bea has a row in the same place.
const row = { table: 'variable', key: 'note', row: { value: 'mine' }, mark: 1, time: 0, version: null };
const sync = (change?: object) => json({ info: {}, course: 'es', marker: 1, serverAhead: 0, opening: 'one', rows: [row], ...change });
const contact = (change?: object) => json({ email: ANA, message: 'Help', ...change });
const member = (merge_fields: unknown) => JSON.stringify({ email_address: CLEO, merge_fields });

const figures = { cards_known: '5', cards_memorized: '1', since: '0', app_time: '60', review_time: '30', app_usages: '2' };
const certificate = { name: 'Ana', original: 'es', ...figures };
const badCertificate = [without('name'), field('name', long(201)), without('since'), field('since', '1e99'), field('app_time', 'NaN')];

const aboutAccount = { sound: { fields: { account: ANA } }, faults: badAddress('account') };
const mailToAccount = { ...aboutAccount, faults: [...aboutAccount.faults, field('account', 'nobody@school.example', 404), oversized] };
const takesNothing = { sound: {}, faults: [] };

/** For tests: every route of the server, with a request that it grants and the ways to spoil that one. */
export const ENDPOINTS: Record<string, { sound: Sent; faults: Fault[] }> = {
  'GET /account/accountExists': aboutAccount,
  'GET /account/accountSecured': aboutAccount,
  'GET /account/isEmailVerified': aboutAccount,
  'POST /account/createAccount': {
    sound: { fields: { account: 'new@school.example', password: PASSWORD } },
    faults: [...badAddress('account'), ...badPassword, field('account', BEA.toUpperCase(), 400), notAForm, oversized],
  },
  'POST /account/verifyCredentials': {
    sound: { fields: { account: ANA, password: PASSWORD } },
    faults: [...badAddress('account'), without('password'), field('account', BEA, 401), field('password', tokenOf(BEA), 401), oversized],
  },
  'POST /account/requestResetPassword': mailToAccount,
  'POST /account/sendEmailVerification': mailToAccount,
  'GET /account/site.css': takesNothing,
  'GET /account/verify': { sound: { fields: { token: linkToken('verify') } }, faults: deadLink('reset') },
  'GET /account/reset': { sound: { fields: { token: linkToken('reset') } }, faults: deadLink('verify') },
  'POST /account/verify': { sound: { fields: { token: linkToken('verify'), account: BEA } }, faults: [...deadLink('reset'), oversized] },
  'POST /account/reset': {
    sound: { fields: { token: linkToken('reset'), password: PASSWORD, account: BEA } },
    faults: [...deadLink('verify'), ...badPassword, oversized],
  },
  'POST /account/setupThirdPartyAccount': {
    sound: { fields: { type: 'facebook', token: FACEBOOK_TOKEN, account: BEA, email: BEA } },
    faults: [
      without('type'),
      without('token'),
      field('type', 'apple'),
      field('token', `${SECRET}\0`, 401),
      ["no token of Apple's", { fields: { type: 'apple', identityToken: `${SECRET}.a.b` } }, 401],
      oversized,
    ],
  },
  'POST /api/get-config': {
    sound: { fields: { languageOriginal: 'es', configKey: 'key' } },
    faults: [without('configKey', '{}'), field('languageOriginal', '__proto__', '{}'), oversized],
  },
  'GET /api/content/export/:translation/:course/:platform/': {
    sound: { path: '/api/content/export/en/es/web/' },
    faults: ['en/es/', 'en/..%2F../web/', `en/${long(5000)}/web/`].map((path) => at(`/api/content/export/${path}`)),
  },
  'POST /api/messages/contact': {
    sound: contact(),
    faults: [
      ['no JSON', { body: '{' }, 400],
      ['no address', contact({ email: [ANA] }), 400],
      ['no message', contact({ message: ' ' }), 400],
      ['a record without a bottom', { body: `{"email":"${ANA}","message":"Help","record":${deep}}` }, 400],
      ['oversized', contact({ message: long(40_000) }), 413],
    ],
  },
  'GET /api/messages/*': { sound: { path: '/api/messages/' }, faults: [at('/api/messages/..%2Fhelp.ts'), at('/api/messages/%')] },
  'GET /api/messages/messaging/poll': {
    sound: { fields: { 'userData[original]': 'es' } },
    faults: [without('userData[original]', '{"id":0}'), field('userData[original]', `\0${long(5000)}`, '{"id":0}')],
  },
  'GET /api/news/feed/': takesNothing,
  'GET /api/news/:language/feed/': { sound: { path: '/api/news/__proto__/feed/' }, faults: [at('/api/news//feed/')] },
  'GET /api/scores/leaderboard-metrics': takesNothing,
  'GET /api/scores/leaderboard/:course/:metric/:count': {
    sound: { path: `/api/scores/leaderboard/es/nb-cards-known-total/${'9'.repeat(400)}` },
    faults: ['es/nb-cards-known-total', 'es/constructor/10', 'es/nb-cards-known-total/-1', '%00/nb-cards-known-total/10'].map((path) =>
      at(`/api/scores/leaderboard/${path}`),
    ),
  },
  'GET /api/storage/:path': {
    sound: { path: '/api/storage/pages/news.html' },
    faults: ['', '..%2Fkept.txt', 'a/data/assets/..%2F..%2Fdata/kept.txt', '%00', '%E0%A4', long(5000)].map((path) =>
      at(`/api/storage/${path}`),
    ),
  },
  'POST /api/support/stat': {
    sound: { fields: { 's.name': 'search', 's.value': `\0${long(5000)}` }, body: '' },
    faults: [without('s.name'), field('s.name', '\0'), ['oversized', { body: long(20_000) }, 413]],
  },
  'GET /api/utils/account/previewCertificate': { sound: { fields: certificate }, faults: badCertificate },
  'POST /api/utils/account/sendEmailPDFCertificate': {
    sound: { fields: { ...certificate, email_address: ANA } },
    faults: [...badCertificate, ...badAddress('email_address'), field('email_address', 'nobody@school.example', 404), oversized],
  },
  'POST /api/utils/account/subscribeNewsletter': {
    sound: { fields: { listId: 'news', subscriptionParams: member({}) } },
    faults: [
      without('listId'),
      field('listId', '\0'),
      without('subscriptionParams'),
      ...['{', 'null', '{"email_address":1}', member('Cleo')].map((value) => field('subscriptionParams', value)),
      ['fields without a bottom', { body: `listId=news&subscriptionParams={"email_address":"${CLEO}","merge_fields":${deep}}` }, 422],
      oversized,
    ],
  },
  'POST /api/utils/account/updateNewsletterMemberInfo': {
    sound: { fields: { listId: 'news', email_address: ANA, merge_fields: '{"FNAME":"Ana"}' } },
    faults: [
      ...badAddress('email_address'),
      without('merge_fields'),
      field('merge_fields', '[]'),
      field('listId', 'other', 404),
      oversized,
    ],
  },
  'POST /content/appsync': {
    sound: { as: [ANA, PASSWORD], ...sync({ uid: 2, info: { userEmail: BEA } }) },
    faults: [
      ...strangers,
      ["Bea's cursor", sync({ cursor: CURSOR_OF_BEA }), '{"isCursorUnknown":true}'],
      ["Bea's cursor as that of the answer before", sync({ previousCursor: CURSOR_OF_BEA }), '{"isCursorUnknown":true}'],
      ['no JSON', { body: '{' }, 400],
      ['no course', sync({ course: undefined }), 400],
      ['a count that is no number', sync({ info: { nbCardKnown: { toString: 1 } } }), 400],
      ["a row of the server's own tables after a sound one", sync({ rows: [row, { ...row, table: 'accounts' }] }), 400],
      ['oversized', { body: long(21 * 1024 * 1024) }, 413],
    ],
  },
  'POST /content/getUserAppsInfo': {
    sound: { as: [ANA, tokenOf(ANA)], fields: { account: ANA } },
    faults: [...strangers, field('account', BEA, 401), oversized],
  },
  'GET /data/:path': {
    sound: { path: '/data/content/es/zorv_content_en_es.json' },
    faults: ['', '..%2Fdata%2Fkept.txt', '%00', long(5000)].map((path) => at(`/data/${path}`)),
  },
};
