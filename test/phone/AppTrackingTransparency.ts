/*
 * Answers whether tracking is allowed by what the simulated learner agrees to at that moment.
 */
import type { TrackingPlugin } from '../../app/platform/attribution';
import { learner } from './parts/learner';

export default {
  getStatus: async () => ({ status: learner.agrees ? 'authorized' : 'denied' }),
} satisfies TrackingPlugin;
