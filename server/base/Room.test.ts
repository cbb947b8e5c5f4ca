import { expect, it, onTestFinished, vi } from 'vitest';
import { Room } from './Room';

const waits = { isGone: false };

it('lets in what fits, the smallest first, and sends away who has waited for long', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const [room, leave] = [new Room(10), new Map<number, () => void>()];
  const enter = (size: number) =>
    room.use({ owner: size, size, request: waits }, () => new Promise<void>((resolve) => void leave.set(size, resolve)));
  const [first, large, small, smaller] = [enter(50), enter(9), enter(4), enter(3)];
  await vi.advanceTimersByTimeAsync(1);
  expect([...leave.keys()]).toEqual([50]);
  leave.get(50)!();
  await first;
  await vi.advanceTimersByTimeAsync(100);
  expect([...leave.keys()]).toEqual([50, 3, 4]);
  const refused = expect(large).rejects.toMatchObject({ status: 503 });
  await vi.advanceTimersByTimeAsync(15_000);
  await refused;
  for (const size of [3, 4]) leave.get(size)!();
  await Promise.all([small, smaller]);
});

it('works on one thing of an owner at a time, lets 200 others wait, and counts nobody who has hung up', async () => {
  const [room, done] = [new Room(100), [] as string[]];
  let finish = () => {};
  const finished = new Promise<void>((resolve) => {
    finish = resolve;
  });
  const enter = (owner: string, size: number, request = waits) =>
    room.use({ owner, size, request }, async () => {
      if (owner === 'ana') await finished;
      done.push(owner);
    });
  const gone = { isGone: false };
  const [first, leaver] = [enter('ana', 1), enter('ana', 1, gone)];
  const others = Array.from({ length: 199 }, () => enter('ana', 1));
  await expect(enter('ana', 1)).rejects.toMatchObject({ status: 503 });
  await enter('bo', 90);
  expect(done).toEqual(['bo']);
  gone.isGone = true;
  const late = enter('ana', 1);
  await expect(leaver).rejects.toMatchObject({ status: 503 });
  finish();
  await Promise.all([first, ...others, late]);
  expect(done).toEqual(['bo', ...Array(201).fill('ana')]);
});

it('work that lasts long keeps others of its owner waiting for five seconds', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const [room, begun] = [new Room(10), [] as string[]];
  const enter = (name: string) =>
    void room.use({ owner: 'ana', size: 1, request: waits }, () => new Promise((resolve) => setTimeout(resolve, 7000, begun.push(name))));
  for (const name of ['first', 'second', 'third']) enter(name);
  await vi.advanceTimersByTimeAsync(4900);
  expect(begun).toEqual(['first']);
  // The first ends after 7 seconds, and by then it is the second's turn.
  await vi.advanceTimersByTimeAsync(4900);
  expect(begun).toEqual(['first', 'second']);
  await vi.advanceTimersByTimeAsync(1000);
  expect(begun).toEqual(['first', 'second', 'third']);
});

it("after long work the owner's next waits as long again, and others do not", async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const [room, begun] = [new Room(10), [] as string[]];
  const enter = (owner: string, isLong: boolean) =>
    void room.use({ owner, size: 1, request: waits, isLong }, () => new Promise((resolve) => setTimeout(resolve, 1000, begun.push(owner))));
  for (const isLong of [false, true, true]) enter('ana', isLong);
  await vi.advanceTimersByTimeAsync(2900);
  expect(begun).toEqual(['ana', 'ana']);
  enter('bo', false);
  await vi.advanceTimersByTimeAsync(50);
  expect(begun).toEqual(['ana', 'ana', 'bo']);
  await vi.advanceTimersByTimeAsync(100);
  expect(begun).toEqual(['ana', 'ana', 'bo', 'ana']);
});
