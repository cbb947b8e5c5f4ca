import { randomInt } from 'node:crypto';
import { afterEach, expect, it, onTestFinished, vi } from 'vitest';
import { testAccount } from '../../../server/accounts/testAccount';
import { app } from '../../../server/app';
import { useTestStore } from '../../../server/store/testStore';
import { backUpAccount } from '../../../server/sync/testBackup';
import { random } from '../../platform/random';
import { DAY_MS, HOUR_MS } from '../base/dates';
import { CONST } from '../constants/Constants';
import { cardClass } from '../database/cardClass';
import { DBDAO } from '../database/DBDAO';
import { DBDAOStats } from '../database/DBDAOStats';
import { addProgress } from '../database/dao/testProgress';
import { USER_TABLES } from '../database/schema';
import { readOutgoing } from '../database/sync/readOutgoing';
import { syncLimits } from '../database/sync/syncLimits';
import type { UserTable } from '../database/sync/wire';
import { Statistics } from '../learning/Statistics';
import { CachedVariable } from '../variables/CachedVariable';
import type { Credentials } from './TableSync';
import { answerCard, TestDevice } from './testDevice';

// `SYNC_SEED=… SYNC_RUNS=1` repeats a run.
const FIRST_SEED = Number(process.env.SYNC_SEED ?? randomInt(2 ** 30));
const SEEDS = Array.from({ length: Number(process.env.SYNC_RUNS ?? 8) }, (_, run) => FIRST_SEED + run);
const STEPS = 150;
const { REQUEST_LENGTH } = syncLimits;
/** Every device has these from the start. The others are taken up and given up at will. */
const MATURE_CARDS = [1, 2];
const OTHER_CARDS = [5, 6, 7];
const SETTINGS = ['speed', 'theme'];

type Network = (deliver: () => Promise<Response>) => Promise<Response>;
const reliable: Network = (deliver) => deliver();
const lost = () => Promise.reject(new TypeError('lost'));

/** Three devices, a server, and a record of what the learner has really done. */
class World {
  devices: TestDevice[] = [];
  readonly clockErrors = new Map<TestDevice, number>();
  nowMs = new Date(2030, 5, 10, 12).getTime();
  network = reliable;
  account!: Credentials & { uid: number };
  backups: (() => Promise<void>)[] = [];
  /** Tells changes apart. */
  serial = 0;
  reviews = 0;
  readonly lastAnswers = new Map<number, number>();
  readonly ownCards = new Map<string, { en: string; category: string } | null>();
  /** Those that the table of rules cannot promise are absent: after a change of account, that account's values stay. */
  settings?: Map<string, string | undefined> = new Map();

  constructor(private seed: number) {
    vi.spyOn(random, 'next').mockImplementation(() => this.draw());
    vi.stubGlobal('fetch', (url: string, init: RequestInit) => this.network(() => this.onServer(() => app.request(url, init))));
  }

  draw(): number {
    this.seed = (this.seed + 0x6d2b79f5) | 0;
    const mixed = Math.imul(this.seed ^ (this.seed >>> 15), this.seed | 1);
    return (Math.imul(mixed ^ (mixed >>> 13), 0x85ebca6b) >>> 0) / 2 ** 32;
  }

  pick = <T>(items: readonly T[]): T => items[Math.floor(this.draw() * items.length)]!;

  /** A little later, on this device and by its clock. */
  on(device: TestDevice): TestDevice {
    this.nowMs += 2000;
    vi.setSystemTime(this.nowMs + (this.clockErrors.get(device) ?? 0));
    return device.use();
  }

  pass(ms: number): void {
    this.nowMs += Math.floor(ms);
    vi.setSystemTime(Date.now() + Math.floor(ms));
  }

  async onServer(work: () => Response | Promise<Response>): Promise<Response> {
    const [deviceNow, travelMs] = [Date.now(), Math.floor(this.draw() * 300)];
    vi.setSystemTime(this.nowMs + travelMs);
    return Promise.resolve(work()).finally(() => vi.setSystemTime(deviceNow));
  }

  async addDevice(clockErrorMs = 0): Promise<TestDevice> {
    vi.setSystemTime(this.nowMs + clockErrorMs);
    const device = await TestDevice.open(this.account);
    this.devices.push(device);
    this.clockErrors.set(device, clockErrorMs);
    return device;
  }

  /** Answers how many rows it has brought. */
  async sync(device: TestDevice, network = reliable): Promise<number> {
    this.network = network;
    const { codeStr, serverAnswer, nbUpdated } = await this.on(device).sync();
    expect(network === reliable ? ['syncOk'] : ['syncOk', 'noConnection', 'badAnswer']).toContain(codeStr);
    // As the app does after each sync.
    if (serverAnswer?.data.stat) for (const name of CONST.ACCUMULATIVE_STAT_NAMES) await DBDAO.ensureStatValuesGoUp(-1, name);
    return nbUpdated;
  }

  /** Until two rounds bring nothing. A total that has fallen is raised, and only then sent, when figures come from another device. */
  async syncAll(): Promise<void> {
    for (let round = 1, lastNews = 0; round <= lastNews + 2; round++) {
      expect(round).toBeLessThan(10);
      for (const device of this.devices) if (await this.sync(device)) lastNews = round;
    }
  }

  backUp = () => backUpAccount(this.account.uid);

  async useNewAccount(): Promise<void> {
    this.account = await testAccount();
    this.backups = [await this.backUp()];
    for (const device of this.devices) device.credentials = this.account;
  }
}

type Step = (world: World, device: TestDevice) => Promise<unknown>;

const pickOwnCard = async (world: World, device: TestDevice) =>
  world.pick(await device.select('SELECT id, es FROM user_card WHERE es IS NOT NULL ORDER BY es')) as
    | { id: number; es: string }
    | undefined;

const changes: Record<string, Step> = {
  async review(world) {
    const id = world.pick(MATURE_CARDS);
    world.lastAnswers.set(id, ++world.serial);
    await answerCard(id, world.pick([1, 2, 3, 4]), world.serial);
    await DBDAO.addUserStat('nbCardReviewed', 1);
    world.reviews++;
  },
  async learn(world) {
    await answerCard(world.pick(OTHER_CARDS), 3, 0);
    await DBDAOStats.saveCardsUserStats();
  },
  giveUp: (world) => DBDAO.deleteCardStat(world.pick(OTHER_CARDS)),
  toggleFavourite: (world, device) =>
    device.select(
      'UPDATE card_stat SET favourite = NOT ifnull(favourite, 0) WHERE card_id = ?',
      world.pick([...MATURE_CARDS, ...OTHER_CARDS]),
    ),
  async addOwnCard(world) {
    const text = `${++world.serial}`;
    const category = await DBDAO.insertUserCategory({ name: `list ${text}`, parentCategoryId: '100' });
    const [id] = await DBDAO.insertUserCards([{ ...cardClass, original: text, translation: text, category }]);
    await answerCard(id!, 3, world.serial);
    world.ownCards.set(text, { en: text, category: `list ${text}` });
  },
  async editOwnCard(world, device) {
    const [card, en] = [await pickOwnCard(world, device), `edit ${++world.serial}`];
    if (!card) return;
    const isDeleted = world.draw() < 0.2;
    if (isDeleted) await device.select('DELETE FROM user_card WHERE id = ?', card.id);
    else await device.select('UPDATE user_card SET en = ? WHERE id = ?', en, card.id);
    world.ownCards.set(card.es, isDeleted ? null : { en, category: `list ${card.es}` });
  },
  async changeSetting(world, device) {
    const [name, value] = [world.pick(SETTINGS), world.draw() < 0.2 ? undefined : `${++world.serial}`];
    await device.select('INSERT OR REPLACE INTO variable (name, value) VALUES (?, ?)', name, value ?? '');
    if (!value) await DBDAO.removeVariable(name);
    world.settings?.set(name, value);
  },
};

const change: Step = (world, device) => world.pick([changes.review!, ...Object.values(changes)])(world, world.on(device));

const syncs: Record<string, Step> = {
  plain: (world, device) => world.sync(device),
  requestLost: (world, device) => world.sync(device, lost),
  answerLost: (world, device) => world.sync(device, (deliver) => deliver().then(lost)),
  repeated: (world, device) => world.sync(device, (deliver) => deliver().then(deliver)),
  changeUnderWay: (world, device) => world.sync(device, (deliver) => deliver().finally(() => change(world, device))),
  slow(world, device) {
    let requests = 0;
    return world.sync(device, (deliver) => {
      // The second asks for the server's clock again. With two slow answers nobody could know that clock to the second.
      if (++requests !== 2) world.pass(world.draw() * CONST.SYNC_TIMEOUT);
      return deliver();
    });
  },
  restoredMeanwhile(world, device) {
    let requestsBefore = Math.floor(world.draw() * 5);
    return world.sync(device, async (deliver) => {
      if (requestsBefore-- === 0) await world.pick(world.backups)();
      return deliver();
    });
  },
  /** What is unsent by then would keep its wrong times. */
  async clockIsSetAfterwards(world, device) {
    await world.sync(device);
    world.clockErrors.set(device, world.clockErrors.get(device)! + Math.floor((world.draw() - 0.5) * world.pick([HOUR_MS, DAY_MS])));
    const other = world.pick(world.devices);
    await change(world, other);
    await world.sync(other);
    await change(world, device);
  },
  /** The device has given it up, and goes on as the others do. */
  async late(world, device) {
    let arrive: (() => Promise<unknown>) | undefined;
    await change(world, device);
    await world.sync(device, (deliver) => {
      arrive = deliver;
      return lost();
    });
    for (let steps = world.draw() * 5; steps > 0; steps--) {
      world.pass((world.draw() * HOUR_MS) / 20);
      const other = world.pick([device, device, ...world.devices]);
      if (world.draw() < 0.3) await other.reload();
      await change(world, other);
      await sync(world, other);
    }
    await arrive!();
    if (world.draw() < 0.5) return;
    await world.syncAll();
    for (const one of world.devices) await expectWhatWasDone(world, one);
  },
};

const sync: Step = (world, device) => world.pick([syncs.plain!, ...Object.values(syncs)])(world, device);

/** Each with its share of a hundred steps. */
const steps: [number, Step][] = [
  [48, change],
  [42, sync],
  [5, (_, device) => device.reload()],
  [2, async (world) => world.backups.push(await world.backUp())],
  // The first backup is that of the empty account.
  [3, (world) => world.pick(world.backups)()],
];

async function begin(world: World): Promise<void> {
  await world.useNewAccount();
  const first = await world.addDevice();
  await addProgress(MATURE_CARDS, { firstViewTime: 1e9, reponseNb: 9, interval: 30, due: world.nowMs / 1000 });
  for (const name of SETTINGS) await first.select("INSERT INTO variable (name, value) VALUES (?, 'first')", name);
  for (const years of [1, -1]) await world.addDevice(years * 365 * DAY_MS);
  await world.syncAll();
}

async function live(world: World): Promise<void> {
  const wheel = steps.flatMap(([share, step]) => Array<Step>(share).fill(step));
  const changeOfAccount = Math.floor(world.draw() * STEPS * 2);
  for (let step = 0; step < STEPS; step++) {
    world.nowMs += Math.floor((0.02 + world.draw() / 6) * DAY_MS);
    await world.pick(wheel)(world, world.pick(world.devices));
    if (step !== changeOfAccount) continue;
    await world.useNewAccount();
    world.settings = undefined;
  }
}

/** Its learner starts cards from scratch that the others have known for long, one with more answers, and it is the first to sync. */
async function addNewcomer(world: World): Promise<void> {
  const [one, other] = MATURE_CARDS as [number, number];
  world.on(world.devices[0]!);
  world.lastAnswers.set(other, ++world.serial);
  for (const _time of [1, 2, 3, 4]) await answerCard(other, 4, world.serial);
  world.nowMs += DAY_MS;
  const newcomer = await world.addDevice();
  await answerCard(one, 3, -1);
  await addProgress([other], { firstViewTime: world.nowMs / 1000, reponseNb: 99, due: world.nowMs / 1000 });
  await world.sync(newcomer);
}

async function rowsByKey(device: TestDevice) {
  const tables = Object.keys(USER_TABLES) as UserTable[];
  const { rows } = await device.database.transaction((run) => readOutgoing(run, tables, '', { dropCursor: true }));
  return Object.fromEntries(rows.flatMap(({ table, key, row }) => (row ? [[`${table}/${key}`, row]] : [])));
}

async function expectWhatWasDone(world: World, device: TestDevice): Promise<void> {
  expect(await device.select("SELECT total(value) AS sum FROM stat WHERE name = 'nbCardReviewed'")).toEqual([{ sum: world.reviews }]);
  for (const id of MATURE_CARDS) {
    const found = await device.select('SELECT card_id, thinkingDuration FROM card_stat WHERE card_id = ?', id);
    expect(found).toEqual([{ card_id: id, thinkingDuration: world.lastAnswers.get(id) ?? 0 }]);
  }
  const ownCards = await device.select(`SELECT es, en, name AS category, thinkingDuration FROM user_card
    LEFT JOIN user_category ON user_category.id + 90000000 = category LEFT JOIN card_stat ON card_id = user_card.id
    WHERE es IS NOT NULL ORDER BY es + 0`);
  expect(ownCards).toEqual([...world.ownCards].flatMap(([es, card]) => (card ? { es, ...card, thinkingDuration: Number(es) } : [])));
  for (const [name, value] of world.settings ?? []) {
    expect(await device.select('SELECT name, value FROM variable WHERE name = ?', name)).toEqual(value ? [{ name, value }] : []);
  }
}

async function streakOf(world: World, device: TestDevice): Promise<number> {
  world.on(device);
  await CachedVariable.loadAll({ dropMissing: true });
  return Statistics.getCurrentLearningStreak();
}

useTestStore();
afterEach(() => void vi.useRealTimers());

it.each(SEEDS)('whatever happens to them, all devices end with all that the learner did: seed %i', async (seed) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const world = new World(seed);
  // Half of the runs send two or three rows at a time.
  if (seed % 2) Object.assign(syncLimits, { REQUEST_LENGTH: 1000 });
  onTestFinished(() => void Object.assign(syncLimits, { REQUEST_LENGTH }));
  await begin(world);
  await live(world);
  await addNewcomer(world);
  await world.syncAll();

  const rows = await rowsByKey(world.devices[0]!);
  for (const device of world.devices) {
    expect(await world.on(device).sync({ saveBandwidth: true })).toMatchObject({ codeStr: 'nothingToSend' });
    expect(await rowsByKey(device)).toEqual(rows);
    await expectWhatWasDone(world, device);
  }
  world.clockErrors.clear();
  const streaks = new Set<number>();
  for (const device of world.devices) streaks.add(await streakOf(world, device));
  expect(streaks.size).toBe(1);
});
