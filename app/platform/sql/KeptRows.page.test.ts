import { clear, createStore, values } from 'idb-keyval';
import { afterEach, expect, it, vi } from 'vitest';
import { openDatabase } from './openDatabase';

type Options = Parameters<typeof openDatabase>[1];

const store = createStore('kept rows', 'rows');
const storedNames = async () => (await values(store)).flatMap(({ row }) => row?.name ?? []);

afterEach(async () => {
  vi.restoreAllMocks();
  await (await openDatabase('kept rows', { takeOver: true })).remove();
});

/** Each call opens the database as another tab does, or as the same one after a reload. */
async function openTab(options?: Options) {
  const db = await openDatabase('kept rows', options);
  await db.run('CREATE TABLE stat (id INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT)');
  await db.keep({ stat: 'id' });
  const add = (name: string) => db.run('INSERT INTO stat (name) VALUES (?)', [name]);
  const names = async () => (await db.run('SELECT name FROM stat ORDER BY id')).rows.map(({ name }) => name);
  return { db, add, names };
}

it('one tab has the database, until another one takes it over', async () => {
  const first = await openTab();
  await first.add('one');
  await expect(openTab()).rejects.toMatchObject({ code: 'otherTab' });
  await first.add('two');

  const second = await openTab({ takeOver: true });
  await first.db.takenOver.when();
  expect(first.db.isKept).toBe(false);
  await expect(first.add('lost')).rejects.toMatchObject({ code: 'otherTab' });
  await second.add('three');
  await second.db.close();
  expect(await (await openTab()).names()).toEqual(['one', 'two', 'three']);
});

it('a page that the browser has put aside has its rows back, with the change that it was storing when it left', async () => {
  const tab = await openTab();
  const refused = vi.fn();
  tab.db.on('refused', refused);
  await navigator.locks.request('kept rows', { steal: true }, () => {});
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(function (this: IDBObjectStore) {
    dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
    this.transaction.abort();
    return {} as IDBRequest<IDBValidKey>;
  });
  await tab.add('one');
  await expect(openTab()).rejects.toMatchObject({ code: 'otherTab' });
  expect([await storedNames(), refused.mock.calls, tab.db.isKept]).toEqual([['one'], [], true]);
});

it('when another page has written meanwhile and gone, the rows are free to be opened anew', async () => {
  const first = await openTab();
  const second = await openTab({ takeOver: true });
  await second.add('one');
  await second.db.close();
  await first.db.takenOver.when();
  expect(await (await openTab()).names()).toEqual(['one']);
});

it('without locks, the tab that opens last has the database', async () => {
  vi.spyOn(navigator, 'locks', 'get').mockReturnValue(undefined as never);
  const first = await openTab();
  await first.add('one');
  const second = await openTab();
  await expect(first.add('lost')).rejects.toMatchObject({ code: 'otherTab' });
  expect(first.db.takenOver.isOpen).toBe(true);
  expect(await second.names()).toEqual(['one']);
  expect(await storedNames()).toEqual(['one']);
});

it('a change that the browser cannot store is reported, and stored with the next one', async () => {
  const tab = await openTab();
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(function (this: IDBObjectStore) {
    this.transaction.abort();
    return {} as IDBRequest<IDBValidKey>;
  });
  await expect(tab.add('one')).rejects.toMatchObject({ code: 'notKept' });
  expect(await tab.names()).toEqual(['one']);
  await tab.add('two');
  await tab.db.close();
  expect(await (await openTab()).names()).toEqual(['one', 'two']);
});

it('a refused change leaves no part of itself in the browser, and is stored later without another one', async () => {
  const tab = await openTab();
  const refused = vi.fn();
  tab.db.on('refused', refused);
  const { put } = IDBObjectStore.prototype;
  const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore, value, key) {
    if (value.row?.name === 'two') throw new DOMException('No room', 'QuotaExceededError');
    return put.call(this, value, key);
  });
  await expect(tab.db.run("INSERT INTO stat (name) VALUES ('one'), ('two')")).rejects.toMatchObject({ code: 'notKept' });
  expect(refused).toHaveBeenCalledWith('notKept');
  await tab.add('meanwhile');
  expect(await storedNames()).toEqual([]);
  full.mockRestore();
  await expect.poll(storedNames).toEqual(['one', 'two', 'meanwhile']);
  await tab.db.close();
});

it('a browser that is full at the start shows what it has, and is not taken for another tab', async () => {
  const before = await openTab();
  await before.add('one');
  await before.db.close();
  const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('No room', 'QuotaExceededError');
  });
  const tab = await openTab();
  await expect(tab.add('two')).rejects.toMatchObject({ code: 'notKept' });
  full.mockRestore();
  await tab.db.close();
  expect(await (await openTab()).names()).toEqual(['one', 'two']);
});

it('a store that the browser has emptied under the open page gets all rows again', async () => {
  const tab = await openTab();
  await tab.add('one');
  await clear(store);
  await tab.add('two');
  expect(await storedNames()).toEqual(['one', 'two']);
});

it('goes on in memory where the browser stores nothing', async () => {
  vi.spyOn(indexedDB, 'open').mockImplementation(() => {
    throw new DOMException('Denied', 'SecurityError');
  });
  const tab = await openTab();
  await tab.add('one');
  expect(await tab.names()).toEqual(['one']);
  expect(tab.db.isKept).toBe(false);
});

it('leaves nothing in the browser when it is not to keep anything', async () => {
  const tab = await openTab({ keep: false });
  await tab.add('one');
  expect(tab.db.isKept).toBe(false);
  await tab.db.close();
  expect(await (await openTab()).names()).toEqual([]);
});
