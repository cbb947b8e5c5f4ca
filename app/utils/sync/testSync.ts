import { onTestFinished, vi } from 'vitest';
import en from '../../../course/strings/en.json';
import { testAccount } from '../../../server/accounts/testAccount';
import { app } from '../../../server/app';
import { useTestStore } from '../../../server/store/testStore';
import type { DialogAnswer } from '../base/DialogParams';
import { type Screens, UI } from '../base/UI';
import { ZORV } from '../base/ZORV';
import { DBSQL } from '../database/DBSQL';
import { openTestCourse } from '../database/testCourse';
import { Device } from '../device/Device';
import { replaceStrings } from '../localization/STR';
import { DynSTR } from '../placeholders/DynSTR';
import { CachedVariable } from '../variables/CachedVariable';
import { DBSync } from './DBSync';

useTestStore();

export const PASSWORD = 'right: pässword';

type Dialog = { message: unknown; answer(given: DialogAnswer): void };

/** For tests: a device that is signed in to a new account of the real server. Its clock stands still, and the test is its screen. */
export async function openSignedIn(cardCount = 0) {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  const { email } = await testAccount(PASSWORD);

  const device = {
    requests: [] as { secret: string; body: string }[],
    /** Those that the learner has not looked at yet. */
    dialogs: [] as Dialog[],
    isMasked: false,
    /** Runs while a request travels. When it rejects, the request is lost. */
    underWay: undefined as (() => Promise<unknown>) | undefined,

    nextDialog: (): Promise<Dialog> => vi.waitUntil(() => device.dialogs.shift(), { interval: 0, timeout: 10_000 }),

    /** Does this on a new device of the account, between two of its syncs. */
    async elsewhere<T>(act: () => Promise<T>): Promise<T> {
      const own = DBSQL.database;
      await openDatabase(cardCount, email);
      await DBSync.syncNow();
      const done = await act();
      await DBSync.syncNow();
      DBSQL.database = own;
      await CachedVariable.loadAll({ dropMissing: true });
      DBSync.init(false);
      return done;
    },
  };

  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const basic = new Headers(init.headers).get('Authorization')?.slice('Basic '.length) ?? '';
    device.requests.push({ secret: `${Buffer.from(basic, 'base64')}`.slice(`${email}:`.length), body: `${init.body}` });
    await device.underWay?.();
    return app.request(url, init);
  });
  const ask: Screens['dialog'] = ({ message }) => new Promise((answer) => device.dialogs.push({ message, answer }));
  Object.assign(UI, {
    dialog: ask,
    ask,
    busy: () => Object.assign(device, { isMasked: true }),
    idle: () => Object.assign(device, { isMasked: false }),
  } satisfies Partial<Screens>);
  prepareDevice();
  await openDatabase(cardCount, email);
  await DynSTR.set_UserPassword(PASSWORD);
  return device;
}

function prepareDevice(): void {
  const kept = new Map<string, string>();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: kept.set.bind(kept),
    removeItem: kept.delete.bind(kept),
  });
  vi.stubGlobal('navigator', { userAgent: 'A browser' });
  vi.stubGlobal('location', new URL('http://localhost/'));
  replaceStrings(en);
  Device.generatedUuid = 'es_0123456789';
  ZORV.course.open();
  onTestFinished(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  });
}

async function openDatabase(cardCount: number, email: string): Promise<void> {
  await openTestCourse({ cards: Array(cardCount).fill({}) });
  await CachedVariable.loadAll({ dropMissing: true });
  await DynSTR.set_UserEmail(email);
  DBSync.init(false);
}
