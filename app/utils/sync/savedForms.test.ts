import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { shell } from '../../platform/shell';
import { DynSTR } from '../placeholders/DynSTR';
import { CachedVariable } from '../variables/CachedVariable';
import { DBSync } from './DBSync';
import { savedForms } from './savedForms';
import { openSignedIn } from './testSync';

let device: Awaited<ReturnType<typeof openSignedIn>>;

beforeAll(savedForms.init);
beforeEach(async () => {
  device = await openSignedIn();
  vi.spyOn(shell, 'isCompanionFrame').mockReturnValue(true);
  await DBSync.syncNow();
  device.requests.length = 0;
});

const loseRequests = () => {
  device.underWay = () => Promise.reject(new TypeError('Failed to fetch'));
};

const refuse = (status: number) => vi.stubGlobal('fetch', async () => new Response('', { status }));

async function save(level: number): Promise<void> {
  await CachedVariable.set('Level', level);
  savedForms.send();
}

/** Answers after how many seconds each sync began. */
async function pass(seconds: number): Promise<number[]> {
  const starts: number[] = [];
  const beginMs = Date.now();
  const stop = DBSync.on('startSync', () => starts.push((Date.now() - beginMs) / 1000));
  for (let second = 0; second < seconds; second++) {
    await DBSync.whenFree();
    await vi.advanceTimersByTimeAsync(1000);
  }
  await DBSync.whenFree();
  stop();
  return starts;
}

const levelElsewhere = () => device.elsewhere(async () => CachedVariable.get('Level'));

it('what was saved in the frame is sent again until it has arrived, each time later, but once a minute at least', async () => {
  loseRequests();
  await save(2);
  expect(await pass(200)).toEqual([4, 12, 28, 60, 120, 180]);
  expect(savedForms.areUnsent()).toBe(true);
  device.underWay = undefined;
  expect(await pass(200)).toEqual([40]);
  expect([savedForms.areUnsent(), await levelElsewhere()]).toEqual([false, '2']);
});

it('what is saved while a sync runs leaves with the next, and a new save waits for no retry', async () => {
  device.underWay = async () => {
    device.underWay = undefined;
    await save(2);
    await save(3);
  };
  await DBSync.syncNow();
  expect(savedForms.areUnsent()).toBe(true);
  await pass(1);
  expect([savedForms.areUnsent(), await levelElsewhere()]).toEqual([false, '3']);

  loseRequests();
  await save(4);
  await pass(13);
  device.underWay = undefined;
  await save(5);
  await pass(1);
  expect([savedForms.areUnsent(), await levelElsewhere()]).toEqual([false, '5']);
});

it.each<[string, () => unknown]>([
  ['a log-out', () => DynSTR.set_UserEmail('')],
  ['a refused sign-in', () => refuse(401)],
  ['a full account', () => refuse(413)],
  ['a sync that somebody else has begun', () => Object.assign(device, { underWay: undefined }) && DBSync.syncNow()],
])('%s ends it', async (_, happen) => {
  loseRequests();
  await save(2);
  await pass(1);
  expect(savedForms.areUnsent()).toBe(true);
  await happen();
  await pass(5);
  expect([savedForms.areUnsent(), await pass(100)]).toEqual([false, []]);
});

it('who logs out and comes back has the rest sent then', async () => {
  const email = DynSTR.get_UserEmail();
  loseRequests();
  await save(2);
  await DynSTR.set_UserEmail('');
  await pass(10);
  device.underWay = undefined;
  await DynSTR.set_UserEmail(email);
  DBSync.init(false);
  await pass(1);
  expect([savedForms.areUnsent(), await levelElsewhere()]).toEqual([false, '2']);
});

it('a browser that keeps its rows itself has nothing to send again', async () => {
  vi.mocked(shell.isCompanionFrame).mockReturnValue(false);
  await save(2);
  expect([savedForms.areUnsent(), await pass(10)]).toEqual([false, []]);
});
