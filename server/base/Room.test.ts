import { expect, it, onTestFinished, vi } from 'vitest';
import { Room } from './Room';

it('lets in what fits, the smallest first, and sends away who has waited for long', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const [room, leave] = [new Room(10), new Map<number, () => void>()];
  const enter = (size: number) => room.use(size, () => new Promise<void>((resolve) => void leave.set(size, resolve)));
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

it('in a line that is too long, the largest gives up', async () => {
  const room = new Room(10);
  void room.use(10, () => new Promise(() => {}));
  const large = room.use(9, async () => {});
  for (let waiting = 0; waiting < 200; waiting++) room.use(1, async () => {}).catch(() => {});
  await expect(large).rejects.toMatchObject({ status: 503 });
});
