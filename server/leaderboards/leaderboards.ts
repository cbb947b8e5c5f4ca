import { Hono } from 'hono';
import { clock } from '../../app/platform/clock';
import { serverStore } from '../store/serverStore';
import { METRICS, ranking } from './rankings';

const MOST_ROWS = 100;

/** Public, so a row holds the chosen name and the value, and nothing else of the account. */
export const leaderboards = new Hono()
  .get('/leaderboard-metrics', (c) => c.json(METRICS))
  .get('/leaderboard/:course{[\\w-]+}/:metric/:count{[0-9]+}', async (c) => {
    const metric = METRICS.find((name) => name === c.req.param('metric'));
    if (!metric) return c.notFound();
    const question = {
      course: c.req.param('course'),
      metric,
      count: Math.min(Number(c.req.param('count')), MOST_ROWS),
      nowMs: clock.now(),
    };
    c.header('Cache-Control', 'no-cache');
    return c.json(await serverStore.transaction((run) => ranking(run, question)));
  });
