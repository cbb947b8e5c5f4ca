import { beforeEach, expect, it } from 'vitest';
import { settings } from '../../platform/settings';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { DBSQL } from '../database/DBSQL';
import { openTestCourse } from '../database/testCourse';
import { Statistics } from '../learning/Statistics';
import { CachedVariable } from '../variables/CachedVariable';
import { LogManager } from './LogManager';
import { logFormat } from './log/logFormat';

const count = () => Number(CachedVariable.get('logCount') ?? 0);
const slot = (index: number) => `${CachedVariable.get(`log-${index}`)}`.replace(/^\[\d{13}\]/, '');
const entries = () => Array.from({ length: count() }, (_, index) => logFormat.decode(slot(index + 1)));

/** As a sync that brings them. */
async function receive(variables: Record<string, string>): Promise<void> {
  for (const [name, value] of Object.entries(variables)) await CachedVariable.set(name, value);
  await LogManager._initSync();
}

beforeEach(async () => {
  await openTestCourse();
  await CachedVariable.loadAll({ dropMissing: true });
  await LogManager._initSync();
});

it('goes round its ring with one entry a line, from when it is switched on until it is switched off', async () => {
  Logger.error('before');
  await receive({ maxLogCount: '5', logCount: '12' });
  await receive({});
  Logger.error(`"a'`);
  Logger.warn('not recorded');
  Logger.info('b');
  UI.trigger('routeHandled', { name: 'page', args: ['7'] });
  Logger.exception('c');
  await receive({ maxLogCount: '0' });
  Logger.error('after');
  expect([count(), ...[3, 4, 0, 1, 2].map(slot)]).toEqual([
    17,
    '[start] start logging',
    '[LOGGER.error] &#39;a&quot;',
    '[LOGGER.info] b',
    '[router] navigate  (&#39;page&#39;,[&#39;7&#39;])',
    '[console.error] c',
  ]);
});

it('takes any value, and writes a bounded part of it', async () => {
  await receive({ maxLogCount: '50' });
  const [root, inner]: Record<string, unknown>[] = [{}, {}];
  root!.self = root;
  inner!.self = inner;
  for (const value of [root, { inner }, 1n, Array(30).fill(0)]) console.error(value);
  expect(entries().slice(1)).toEqual([
    '[console.error] {"self":"[Circular]"}',
    '[console.error] "[Unknown]"',
    '[console.error] "[Unknown]"',
    `[console.error] [${'0,'.repeat(28)}"[Unknown]","[Unknown]"]`,
  ]);
});

it('traces the listed objects only, each function once, and nothing by a text that is no JSON', async () => {
  await receive({ maxLogCount: '50', tracedObjects: '{Statistics' });
  const tracedObjects = logFormat.encode('{"DynSTR":["set_UserPassword"],"Statistics":["send","toString","missing"]}');
  await receive({ tracedObjects });
  await receive({ maxLogCount: '60' });
  settings.supportHost = '';
  await Statistics.send('search', 'gato');
  expect(entries().filter((entry) => !entry.startsWith('[start]'))).toEqual([
    '[console.error] Unable to trace on DynSTR',
    '[console.error] Unable to trace on DynSTR',
    '[Statistics] calling send ({"0":"search","1":"gato"})',
  ]);
  expect(Object.hasOwn(Statistics, 'toString')).toBe(false);
});

it('makes no entry of the failure to store one', async () => {
  await receive({ maxLogCount: '50' });
  const refuse = "WHEN new.value LIKE '%too much%' BEGIN SELECT RAISE(ABORT, 'full'); END";
  await DBSQL.run(`CREATE TRIGGER full BEFORE INSERT ON variable ${refuse}`);
  Logger.error('too much');
  await expect.poll(() => CachedVariable.get('log-2')).toBeUndefined();
  expect(count()).toBe(2);
});
