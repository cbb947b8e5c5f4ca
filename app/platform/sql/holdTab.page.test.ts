import { expect, it } from 'vitest';
import { holdTab } from './holdTab';

const hold = (name: string) => holdTab(name, false, () => {});

function keepBusy(durationMs: number): void {
  const end = performance.now() + durationMs;
  while (performance.now() < end);
}

it('a page that is busy for longer than its patience does not take itself for another tab', async () => {
  // Whether the timer or the lock is heard first is chance, so there are several rounds.
  for (let round = 0; round < 6; round++) {
    const held = hold(`busy ${round}`);
    keepBusy(700);
    (await held)();
  }
});

it('waits for a page that is going away, and leaves no claim behind when it gives up', async () => {
  const letGo = await hold('reload');
  await expect(hold('reload')).rejects.toMatchObject({ code: 'otherTab' });
  const next = hold('reload');
  letGo();
  (await next)();
});
