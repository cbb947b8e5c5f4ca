import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { testAccount } from '../../../server/accounts/testAccount';
import { app } from '../../../server/app';
import { serverStore } from '../../../server/store/serverStore';
import { useTestStore } from '../../../server/store/testStore';
import { backUpAccount } from '../../../server/sync/testBackup';
import { writeVariable } from '../../../server/sync/writeVariable';
import { DAY_MS } from '../base/dates';
import { DBDAO } from '../database/DBDAO';
import { addProgress } from '../database/dao/testProgress';
import { syncLimits } from '../database/sync/syncLimits';
import { answerCard, TestDevice } from './testDevice';

useTestStore();

const MINUTE_MS = 60_000;

/** Runs once, between the server's answer and its arrival. */
let underWay: (() => unknown) | undefined;
/** How far the clock of the device in use is ahead of the server's. */
let aheadMs = 0;

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2030, 5, 10, 12) });
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    vi.setSystemTime(Date.now() - aheadMs);
    const response = await app.request(url, init);
    vi.setSystemTime(Date.now() + aheadMs);
    const work = underWay;
    underWay = undefined;
    await work?.();
    return response;
  });
});
afterEach(() => void vi.useRealTimers());

async function twoDevices() {
  const account = await testAccount();
  return [await TestDevice.open(account), await TestDevice.open(account), account] as const;
}

async function syncAll(...devices: TestDevice[]) {
  for (const device of devices) expect(await device.sync()).toMatchObject({ syncOK: true });
}

async function set(device: TestDevice, name: string, value: string) {
  vi.advanceTimersByTime(1000);
  await device.select('INSERT OR REPLACE INTO variable (name, value) VALUES (?, ?)', name, value);
}
const get = async (device: TestDevice, name: string) => (await device.select('SELECT value FROM variable WHERE name = ?', name))[0]?.value;

async function addOwnCard(device: TestDevice, text: string) {
  device.use();
  const father = await DBDAO.insertUserCategory({ name: `all ${text}`, parentCategoryId: '100' });
  const category = await DBDAO.insertUserCategory({ name: `some ${text}`, parentCategoryId: father });
  const { insertId } = await device.database.run('INSERT INTO user_card (es, category) VALUES (?, ?)', [text, category]);
  await device.select('UPDATE user_card SET linked_card = id, card_stat_id = id WHERE id = ?', insertId);
  await addProgress([insertId], { reponseNb: text.length });
}

it('own cards that have the same ids on two devices keep them, with their categories and their progress', async () => {
  const [a, b] = await twoDevices();
  await addOwnCard(a, 'sol');
  await addOwnCard(b, 'luna');
  await syncAll(a, b, a);
  const sql = `SELECT es, reponseNb, own.name AS category, father.name AS father FROM user_card
    JOIN card_stat ON card_id = user_card.id AND card_id = card_stat_id AND card_id = linked_card
    JOIN user_category AS own ON own.id + 90000000 = category JOIN user_category AS father ON father.id + 90000000 = own.father_cat_id
    ORDER BY user_card.id`;
  const [sol, luna] = ['sol', 'luna'].map((es) => ({ es, reponseNb: es.length, category: `some ${es}`, father: `all ${es}` }));
  expect([await a.select(sql), await b.select(sql)]).toEqual([
    [sol, luna],
    [luna, sol],
  ]);
  expect(await a.sync({ saveBandwidth: true })).toMatchObject({ syncOK: true, codeStr: 'nothingToSend' });
});

it('the id of a category that is only referred to is given to no other', async () => {
  const [a, b] = await twoDevices();
  await a.select("INSERT INTO user_card (es, category) VALUES ('sol', '90000007')");
  await syncAll(a, b);
  b.use();
  const category = await DBDAO.insertUserCategory({ name: 'new', parentCategoryId: '100' });
  expect(await b.select('SELECT es FROM user_card WHERE category = ?', category)).toEqual([]);
});

it('a result tells only what has changed here, and a deleted progress row clears the link of its card', async () => {
  const [a, b] = await twoDevices();
  await addProgress([1, 2]);
  await syncAll(b, a);
  await a.select('UPDATE card SET card_stat_id = id WHERE id < 3');
  await DBDAO.deleteCardStat(1);
  await set(b, 'Level', '4');
  await set(b, 'uid', '7');
  expect(await b.sync()).toMatchObject({ nbUpdated: 0 });
  const { nbUpdated, serverAnswer } = await a.sync();
  expect([nbUpdated, serverAnswer!.data, serverAnswer!.deleted]).toEqual([
    2,
    { variable: [{ name: 'Level', value: '4' }] },
    { card_stat: 1 },
  ]);
  expect(await a.select('SELECT id FROM card WHERE card_stat_id')).toEqual([{ id: 2 }]);
});

it("two devices' reviews of one day add up", async () => {
  const [a, b] = await twoDevices();
  for (const round of [1, 2]) {
    for (const device of [a, b]) {
      device.use();
      await DBDAO.addUserStat('nbCardReviewed', round);
      if (round === 1) await syncAll(a, b);
    }
  }
  await syncAll(a, b, a);
  for (const device of [a, b])
    expect(await device.select("SELECT total(value) AS sum FROM stat WHERE name = 'nbCardReviewed'")).toEqual([{ sum: 6 }]);
});

it('to open a new database makes no day of learning', async () => {
  const account = await testAccount();
  const phone = await TestDevice.open(account);
  await DBDAO.addUserStat('nbCardKnown', 5);
  await syncAll(phone);
  vi.advanceTimersByTime(DAY_MS);
  const frame = await TestDevice.open(account);
  await syncAll(frame);
  await DBDAO.ensureStatValuesGoUp(-1, 'nbCardKnown');
  await syncAll(frame, phone);
  for (const device of [phone, frame])
    expect(await device.select("SELECT value FROM stat WHERE name = 'nbCardKnown'")).toEqual([{ value: '5' }]);
});

it('a change under way stays and is sent next, but for a default of a new device', async () => {
  const [a, b] = await twoDevices();
  await set(a, 'speed', 'account');
  await syncAll(a);
  underWay = () => set(b, 'speed', 'default');
  await syncAll(b);
  expect(await get(b, 'speed')).toBe('account');
  await set(a, 'speed', 'earlier');
  await syncAll(a);
  underWay = () => set(b, 'speed', 'later');
  await syncAll(b, b, a);
  expect([await get(a, 'speed'), await get(b, 'speed')]).toEqual(['later', 'later']);
});

it.each(['before', 'after'])('a request held back over a reload, which arrives %s the next one, takes back nothing', async (order) => {
  const [a, b] = await twoDevices();
  await addOwnCard(a, 'sol');
  await syncAll(a, b);
  await a.select("UPDATE user_card SET es = 'sal' WHERE es IS NOT NULL");
  await set(a, 'speed', 'slow');
  a.use();
  await addProgress([1], { reponseNb: 9 });
  const network = fetch;
  let arrive!: () => Promise<unknown>;
  vi.stubGlobal('fetch', (...request: Parameters<typeof fetch>) => {
    arrive = () => network(...request);
    return Promise.reject(new TypeError());
  });
  await a.sync();
  vi.stubGlobal('fetch', network);

  await a.reload();
  await a.select("UPDATE user_card SET es = 'sel' WHERE es IS NOT NULL");
  await set(a, 'speed', 'fast');
  a.use();
  await DBDAO.deleteCardStat(1);
  await addProgress([1], { firstViewTime: 1, reponseNb: 1 });
  vi.advanceTimersByTime(9000);
  if (order === 'before') await arrive();
  await syncAll(a);
  if (order === 'after') await arrive();
  await syncAll(a, b);
  for (const device of [a, b]) {
    const sql = 'SELECT reponseNb, es, value FROM card_stat, user_card, variable WHERE card_id = 1 AND es IS NOT NULL AND name = ?';
    expect(await device.select(sql, 'speed')).toEqual([{ reponseNb: 1, es: 'sel', value: 'fast' }]);
  }
});

/** Of this device alone. */
function setClock(byMs: number) {
  aheadMs += byMs;
  vi.setSystemTime(Date.now() + byMs);
}

/** A minute later, an answer and a setting that both are this number. */
async function change(device: TestDevice, number: number) {
  vi.advanceTimersByTime(MINUTE_MS);
  device.use();
  await answerCard(1, 3, number);
  await set(device, 'speed', `${number}`);
}

async function expectChange(number: number, ...devices: TestDevice[]) {
  const sql = "SELECT thinkingDuration, value FROM card_stat, variable WHERE card_id = 1 AND name = 'speed'";
  for (const device of devices) expect(await device.select(sql)).toEqual([{ thinkingDuration: number, value: `${number}` }]);
}

/** Sends each row in a request of its own. */
function sendOneByOne() {
  const { REQUEST_LENGTH } = syncLimits;
  Object.assign(syncLimits, { REQUEST_LENGTH: 1 });
  onTestFinished(() => void Object.assign(syncLimits, { REQUEST_LENGTH }));
}

it.each([10, -10])('the newest answer stays after a clock that was %i minutes ahead is set right', async (minutes) => {
  const [computer, phone] = await twoDevices();
  await change(phone, 1);
  await syncAll(phone);
  setClock(minutes * MINUTE_MS);
  await syncAll(computer);
  setClock(-minutes * MINUTE_MS);
  await change(phone, 2);
  await syncAll(phone);
  await change(computer, 3);
  await syncAll(computer, phone);
  await expectChange(3, computer, phone);
});

it.each<[string, (request: number) => boolean]>([
  ['first request', (request) => request === 1],
  ['further requests', (request) => request > 1],
])('an older answer stays older when the %s of its sync took minutes', async (_, isSlow) => {
  const [computer, phone] = await twoDevices();
  sendOneByOne();
  await syncAll(phone);
  for (const name of ['one', 'two', 'three']) await set(computer, name, name);
  await change(computer, 1);
  await change(phone, 2);
  await syncAll(phone);
  const network = fetch;
  let requests = 0;
  vi.stubGlobal('fetch', (...request: Parameters<typeof fetch>) => {
    if (isSlow(++requests)) vi.advanceTimersByTime(5 * MINUTE_MS);
    return network(...request);
  });
  await syncAll(computer);
  vi.stubGlobal('fetch', network);
  await syncAll(phone, computer);
  await expectChange(2, computer, phone);
});

it('a store that is restored between two requests of a sync gets all rows anew', async () => {
  const [a, b, { uid }] = await twoDevices();
  await set(a, 'zero', '0');
  await syncAll(a);
  sendOneByOne();
  const names = ['one', 'two', 'three'];
  for (const name of names) await set(a, name, name);
  const [network, restore] = [fetch, await backUpAccount(uid)];
  let requests = 0;
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    if (++requests === names.length) await restore();
    return network(...request);
  });
  await syncAll(a, b);
  expect(await Promise.all(['zero', ...names].map((name) => get(b, name)))).toEqual(['0', ...names]);
});

it('a setting that two devices make at the same time stays as the later one has it, also in a store that was emptied', async () => {
  const [a, b, { uid }] = await twoDevices();
  const empty = await backUpAccount(uid);
  await set(a, 'speed', 'first');
  await syncAll(a, b);
  await set(b, 'theme', 'earlier');
  await set(a, 'theme', 'later');
  await set(b, 'sound', 'earlier');
  await empty();
  await syncAll(b);
  const network = fetch;
  let requests = 0;
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    // It brings all rows: the first has named the lost cursor, and the second has asked for the clock.
    if (++requests === 3) await set(a, 'sound', 'later');
    return network(...request);
  });
  await syncAll(a, a, b);
  for (const device of [a, b]) expect([await get(device, 'theme'), await get(device, 'sound')]).toEqual(['later', 'later']);
});

it.each([
  ['sent', 2 ** 50 - 1],
  ['stored by an older server', 2 ** 50],
])('a time that cannot be, %s, stops no device, and wins over nothing that follows', async (_, changedAt) => {
  const [a, b, { uid }] = await twoDevices();
  await change(a, 1);
  await syncAll(a, b);
  const version = JSON.stringify({ changedAt, answeredAt: changedAt, answers: 1 });
  await a.select("UPDATE sync_note SET version = ? WHERE id IN ('variable/speed', 'card_stat/1')", version);
  if (changedAt >= 2 ** 50)
    await serverStore.transaction((run) =>
      run('UPDATE synced_rows SET changed_at = ?, answered_at = ? WHERE uid = ?', [changedAt, changedAt, uid]),
    );
  await change(a, 2);
  await change(b, 3);
  await syncAll(a, b, a);
  await expectChange(3, a, b);
  const sql = "SELECT max(changed_at) AS latest FROM synced_rows WHERE uid = ? AND row_key IN ('speed', '1')";
  const [times] = await serverStore.transaction((run) => run(sql, [uid]));
  expect(Number(times!.latest)).toBeLessThanOrEqual(Date.now());
});

it('what no server takes keeps the rest from nothing', async () => {
  const [a, b] = await twoDevices();
  await change(a, 1);
  await syncAll(a);
  await a.select("UPDATE sync_state SET value = '\"\"' WHERE name = 'cursor'");
  await a.select("UPDATE sync_note SET version = '{}'");
  await change(a, 2);
  await addProgress([2]);
  await a.select('UPDATE card_stat SET due = 9e999 WHERE card_id = 2');
  await syncAll(a, b);
  await expectChange(2, b);
});

it('progress merges into the next account, whose variables stay', async () => {
  const [[a], [b]] = [await twoDevices(), await twoDevices()];
  for (const name of ['name', 'age']) await set(b, name, 'Bea');
  for (const name of ['name', 'age']) await set(a, name, 'Ana');
  a.use();
  await addProgress([3]);
  await syncAll(a, b);
  await DBDAO.removeVariable('age');
  a.credentials = b.credentials;
  await syncAll(a, b);
  expect([await get(a, 'name'), await get(a, 'age'), await b.select('SELECT card_id FROM card_stat')]).toEqual([
    'Bea',
    'Bea',
    [{ card_id: 3 }],
  ]);
});

it('another course gets the variables of the account and nothing else, also those that the server writes', async () => {
  const [spanish, , account] = await twoDevices();
  const french = await TestDevice.open(account, { course: 'fr' });
  spanish.use();
  await DBDAO.createUserVariable('firstname', 'Ana');
  await addProgress([1]);
  await syncAll(spanish);
  await serverStore.transaction(async (run) => {
    await writeVariable(run, { uid: account.uid, course: 'es' }, 'logCount', '5');
    await writeVariable(run, account, 'gender', 'f');
  });
  expect((await spanish.sync()).serverAnswer!.data).toMatchObject({ variable: [{ value: '5' }], user_variable: [{ value: 'f' }] });
  expect((await french.sync()).serverAnswer!.data).toEqual({
    user_variable: ['Ana', 'f'].map((value) => expect.objectContaining({ value })),
  });
});

it('rows that one side has lost unnoticed raise a flag, and a backup or a restore brings them back', async () => {
  const [a, b, { uid }] = await twoDevices();
  await addProgress([1, 2]);
  await syncAll(a, b, a);
  await serverStore.transaction((run) => run("DELETE FROM synced_rows WHERE uid = ? AND row_key = '1'", [uid]));
  expect((await b.sync()).serverAnswer).toMatchObject({ nbCardKnown: 1, clientShouldSendAllData: true, serverShouldSendAllData: false });
  await set(a, 'Level', '9');
  await syncAll(a);
  await b.tresvel.setFirstSync();
  await b.tresvel.setSyncDate(-1);
  expect(b.tresvel.getLastSyncDate()).toBe(-1);
  expect(await b.sync()).toMatchObject({ nbUpdated: 0, serverAnswer: { nbCardKnown: 2, clientShouldSendAllData: false } });
  expect([b.tresvel.getLastSyncDate(), (await b.sync()).nbUpdated]).toEqual([Date.now(), 1]);

  await b.select('DELETE FROM card_stat');
  await b.select("DELETE FROM touched WHERE name = 'card_stat'");
  expect((await b.sync()).serverAnswer).toMatchObject({ serverShouldSendAllData: true });
  await b.tresvel.setSyncDate(1);
  expect(await b.sync({ saveBandwidth: true })).toMatchObject({ nbUpdated: 2 });
});

it('a password brings a token, which is in no result', async () => {
  const { email } = await testAccount('sé:same');
  const device = await TestDevice.open({ email: email.toUpperCase(), secret: 'sé:same' });
  expect(await device.sync({ credentials: null })).toMatchObject({ syncOK: false, status: 401 });
  expect(await device.tresvel.hasAlreadySyncedBefore()).toBe(false);
  expect(JSON.stringify(await device.sync())).not.toContain('token');
  expect(device.credentials.secret).toMatch(/^token:/);
  await syncAll(device);
  expect(await device.tresvel.hasAlreadySyncedBefore()).toBe(true);
});

const SOUND_ANSWER = {
  ...{ uid: 1, now: 1, cursor: 'c', rows: [], clientShouldSendAllData: false, serverShouldSendAllData: false },
  ...{ nbCardKnown: 0, nbCardToReview: 0, nbUserCard: 0 },
};

it.each<[string, (init: RequestInit) => Promise<Response>]>([
  ['timeout', ({ signal }) => new Promise((_, reject) => (signal!.aborted ? reject() : signal!.addEventListener('abort', reject)))],
  ['noConnection', () => Promise.reject(new TypeError())],
  ['badAnswer', async () => new Response('<p>Welcome to our hotel')],
  ['badAnswer', async () => Response.json({ ...SOUND_ANSWER, now: 'noon' })],
  ['badAnswer', async () => Response.json({ ...SOUND_ANSWER, cursor: '' })],
  ['badAnswer', async () => Response.json({ ...SOUND_ANSWER, rows: [{ table: 'card', key: '1', row: null }] })],
])('a failed request is a result: %s (%#)', async (codeStr, answer) => {
  const device = await TestDevice.open(await testAccount(), { timeoutMs: codeStr === 'timeout' ? 20 : 60_000 });
  vi.stubGlobal('fetch', (_: string, init: RequestInit) => answer(init));
  expect(await device.sync()).toMatchObject({ syncOK: false, codeStr });
});

it('50 syncs at once lose nothing', async () => {
  const account = await testAccount();
  const devices = [];
  for (let card = 1; card <= 50; card++) {
    devices.push(await TestDevice.open(account));
    await addProgress([card]);
  }
  // Each has to get from its second sync exactly what its first one did not bring.
  for (const _round of [1, 2])
    expect((await Promise.all(devices.map((device) => device.sync()))).filter(({ syncOK }) => !syncOK)).toEqual([]);
  for (const device of devices) expect(await device.select('SELECT count(*) AS nb FROM card_stat')).toEqual([{ nb: 50 }]);
});
