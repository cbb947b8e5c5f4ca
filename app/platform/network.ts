import { type ConnectionStatus, Network } from '@capacitor/network';
import { Emitter } from './Emitter';
import { shell } from './shell';

/** Whether the device is connected. "change" carries the new answer. */
class NetworkState extends Emitter<{ change: boolean }> {
  /** What the phone said last. */
  #phoneIsOnline?: boolean;

  /** The web view's own flag answers in a browser, and on a phone until the phone has. */
  get isOnline(): boolean {
    return this.#phoneIsOnline ?? globalThis.navigator?.onLine ?? true;
  }

  followBrowser(): void {
    for (const event of ['online', 'offline']) globalThis.addEventListener?.(event, () => this.trigger('change', this.isOnline));
  }

  async followPhone(): Promise<void> {
    await Network.addListener('networkStatusChange', (status) => this.#take(status));
    this.#take(await Network.getStatus());
  }

  #take({ connectionType }: ConnectionStatus) {
    const before = this.isOnline;
    this.#phoneIsOnline = connectionType !== 'none';
    if (this.isOnline !== before) this.trigger('change', this.isOnline);
  }
}

export const network = new NetworkState();

if (shell.isNative()) network.followPhone().catch(() => network.followBrowser());
else network.followBrowser();
