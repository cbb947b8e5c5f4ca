import { expect, it, vi } from 'vitest';

it("the sync's server answers for every host that has no setting of its own", async () => {
  vi.stubEnv('VITE_SYNC_HOST', 'https://sync.example');
  vi.stubEnv('VITE_SOUNDS_HOST', 'https://sounds.example');
  const { origin, settings } = await import('./settings');
  const hosts = Object.entries(settings).filter(([name]) => name.endsWith('Host'));
  expect(hosts.filter(([, address]) => `${address}`.startsWith(origin))).toEqual([]);
  expect(settings.soundsHost).toBe('https://sounds.example');
  vi.unstubAllEnvs();
});
