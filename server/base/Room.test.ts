import { expect, it, onTestFinished, vi } from 'vitest';
import { Room } from './Room';

it('lets in what fits, the smallest first, and sends away who has waited for long', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const [room, entered] = [new Room(10, 2), [] as number[]];
  const enter = async (size: number) => {
    const leave = await room.enter(size);
    entered.push(size);
    return leave;
  };
  const leave = await enter(50);
  const [large, small, smaller] = [enter(9), enter(4), enter(3)];
  await enter(1);
  expect(entered).toEqual([50, 1]);
  leave();
  await Promise.all([small, smaller]);
  expect(entered).toEqual([50, 1, 3, 4]);
  const refused = expect(large).rejects.toMatchObject({ status: 503 });
  await vi.advanceTimersByTimeAsync(15_000);
  await refused;
  for (const one of [small, smaller]) (await one)();
  expect(room.isEmpty).toBe(true);
});
