/*
 * Accepts the start and the events of the attribution plugin with a fixed answer.
 */
import type { AttributionPlugin } from '../../app/platform/attribution';

export default {
  initSDK: async () => ({ res: 'ok' }),
  logEvent: async () => ({ res: 'ok' }),
} satisfies AttributionPlugin;
