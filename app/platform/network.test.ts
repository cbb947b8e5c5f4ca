import { expect, it, vi } from 'vitest';
import { network } from './network';

const phone = vi.hoisted(() => {
  const phone = { connectionType: 'none', report: (_status: { connectionType: string }) => {} };
  const methods = [
    { name: 'getStatus', rtype: 'promise' },
    { name: 'addListener', rtype: 'callback' },
  ];
  Object.assign(globalThis, {
    androidBridge: {},
    Capacitor: {
      PluginHeaders: [{ name: 'Network', methods }],
      nativePromise: async () => phone,
      nativeCallback(_plugin: string, _method: string, _options: unknown, report: typeof phone.report) {
        phone.report = report;
        return 'listener';
      },
    },
  });
  return phone;
});

it('believes the phone, and announces only changes', async () => {
  await vi.waitFor(() => expect(network.isOnline).toBe(false));
  const heard: boolean[] = [];
  network.on('change', (isOnline) => heard.push(isOnline));
  for (const connectionType of ['none', 'wifi', 'cellular', 'none']) phone.report({ connectionType });
  expect(heard).toEqual([true, false]);
});
