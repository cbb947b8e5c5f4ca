import { type Context, Hono } from 'hono';
import { clock } from '../../app/platform/clock';
import { Door } from '../base/Door';
import { serverStore } from '../store/serverStore';
import { METRICS, type Metric, ranking } from './rankings';

const MOST_ROWS = 100;

type Ranking = ReturnType<typeof ranking>;

const door = new Door({ isFair: true });
/** Those that are asked for now. */
const underWay = new Map<string, { askers: Context[]; rows: Ranking }>();

/** Public, so a row holds the chosen name and the value, and nothing else of the account. */
export const leaderboards = new Hono()
  .get('/leaderboard-metrics', (c) => c.json(METRICS))
  .get('/leaderboard/:course{[\\w-]+}/:metric/:count{[0-9]+}', async (c) => {
    const metric = METRICS.find((name) => name === c.req.param('metric'));
    if (!metric) return c.notFound();
    const rows = await sharedRanking(c, c.req.param('course'), metric);
    c.header('Cache-Control', 'no-cache');
    return c.json(rows.slice(0, Number(c.req.param('count'))));
  });

/** All who ask for the same ranking at the same time get one answer. */
function sharedRanking(c: Context, course: string, metric: Metric): Ranking {
  const key = `${course}/${metric}`;
  const same = underWay.get(key);
  if (same) {
    same.askers.push(c);
    return same.rows;
  }
  const [askers, question] = [[c], { course, metric, count: MOST_ROWS, nowMs: clock.now() }];
  const rows = door.pass(askers, () => serverStore.transaction((run) => ranking(run, question))).finally(() => underWay.delete(key));
  underWay.set(key, { askers, rows });
  return rows;
}
