/*
 * Accepts start and events without effect; the tracking status follows what the simulated learner
 * agrees to.
 */
import type { AttributionPlugin } from '../../app/platform/attribution';
import { learner } from './parts/learner';

export default {
  start: async () => {},
  getTrackingStatus: async () => ({ status: learner.agrees ? 'authorized' : 'denied' }),
  logEvent: async () => {},
} satisfies AttributionPlugin;
