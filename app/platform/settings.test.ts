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

it.each([
  ['https://sync.example', 'https://images.example/'],
  ['https://sync.example/', 'https://images.example'],
])('%s and %s lead to the same addresses, whether they close with "/" or not', async (syncHost, imagesHost) => {
  vi.resetModules();
  vi.stubEnv('VITE_SYNC_HOST', syncHost);
  vi.stubEnv('VITE_IMAGES_HOST', imagesHost);
  const { settings } = await import('./settings');
  expect(settings).toMatchObject({
    syncHost: 'https://sync.example',
    soundsHost: 'https://sync.example/api/storage/sounds',
    imagesHost: 'https://images.example/',
    companionHost: '',
  });
  vi.unstubAllEnvs();
});
