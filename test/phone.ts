/**
 * A simulated phone. Load this module before the app, which then believes that it runs in the phone shell.
 * Each file in `phone/` is the native side of one plugin: the file has the plugin's name, its default export the methods.
 * `?phone=ios` makes it an iPhone; `&without=Keyboard,Badge` leaves plugins out, as a shell that was built without them.
 */

import { servedAddress } from './phone/parts/disk';
import { learner } from './phone/parts/learner';

type Plugin = Record<string, (options: any) => unknown>;
type Callback = (data: unknown) => void;

const files = import.meta.glob<Plugin>('./phone/*.ts', { eager: true, import: 'default' });
const plugins = Object.fromEntries(Object.entries(files).map(([path, plugin]) => [/(\w+)\.ts$/.exec(path)![1]!, plugin]));
const query = new URLSearchParams(location.search);
for (const name of query.get('without')?.split(',') ?? []) delete plugins[name];
const listeners = new Map<string, { event: string; call: Callback }>();

/** What the tests see of the phone, as `window.phone`. */
const phone = {
  platform: '',
  /** What the app asked of the phone, in order. */
  calls: [] as { plugin: string; method: string; options: unknown }[],
  /** For other answers: `phone.plugins.Device.getId = () => ({ identifier: 'other' })`. */
  plugins,
  learner,

  /** `phone.emit('App', 'backButton', { canGoBack: false })` */
  emit(plugin: string, event: string, data: unknown = {}) {
    for (const listener of listeners.values()) if (listener.event === `${plugin}.${event}`) listener.call(message(data));
  },

  /** "web" takes the shell away, for a suite that tries a facility's browser version too. */
  become(platform: 'android' | 'ios' | 'web') {
    phone.platform = platform;
    const bridge = { postMessage() {} };
    Object.assign(window, {
      androidBridge: platform === 'android' ? bridge : undefined,
      webkit: platform === 'ios' ? { messageHandlers: { bridge } } : undefined,
    });
  },
};

declare global {
  interface Window {
    phone: typeof phone;
  }
}

/** Whatever crosses the bridge is text on its way. */
const message = (data: unknown) => (data === undefined ? data : JSON.parse(JSON.stringify(data)));

const bridge = {
  PluginHeaders: Object.entries(plugins).map(([name, plugin]) => ({
    name,
    methods: [
      ...[...Object.keys(plugin), 'removeListener', 'removeAllListeners'].map((method) => ({ name: method, rtype: 'promise' })),
      { name: 'addListener', rtype: 'callback' },
    ],
  })),

  convertFileSrc: servedAddress,

  async nativePromise(plugin: string, method: string, options: { callbackId: string }) {
    phone.calls.push({ plugin, method, options });
    if (method === 'removeListener') return listeners.delete(options.callbackId);
    if (method === 'removeAllListeners') return removeListeners(plugin);
    return message(await plugins[plugin]![method]!(message(options)));
  },

  nativeCallback(plugin: string, method: string, { eventName }: { eventName: string }, call: Callback) {
    phone.calls.push({ plugin, method, options: { eventName } });
    const id = crypto.randomUUID();
    listeners.set(id, { event: `${plugin}.${eventName}`, call });
    return id;
  },
};

function removeListeners(plugin: string) {
  for (const [id, { event }] of listeners) if (event.startsWith(`${plugin}.`)) listeners.delete(id);
}

Object.assign(window, { phone, Capacitor: bridge });
phone.become(query.get('phone') === 'ios' ? 'ios' : 'android');
