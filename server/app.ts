import { Hono } from 'hono';
import { compress } from 'hono/compress';
import { cors } from 'hono/cors';
import { etag } from 'hono/etag';
import { accountRequests } from './accounts/accountRequests';
import { answerError } from './base/answerError';
import { safeHeaders } from './base/safeHeaders';
import { certificates } from './certificate/certificates';
import { config } from './config/config';
import { course } from './course/course';
import { contentExport } from './export/contentExport';
import { help } from './help/help';
import { leaderboards } from './leaderboards/leaderboards';
import { links } from './links/links';
import { messages } from './messages/messages';
import { news } from './news/news';
import { newsletter } from './newsletter/newsletter';
import { providers } from './providers/providers';
import { storage } from './storage/storage';
import { sync } from './sync/sync';
import { userApps } from './sync/userApps';
import { usage } from './usage/usage';

/** The servers that the app talks to, in one process: one folder and one line a topic. */
export const app = new Hono()
  .onError(answerError)
  .use(safeHeaders, compress({ encoding: 'gzip' }), etag())
  .use('/api/*', cors()) // phones and hosted builds ask from other addresses; no request relies on cookies
  .use('/content/*', cors())
  .use('/account/*', cors())
  .route('/account', accountRequests)
  .route('/account', links)
  .route('/account', providers)
  .route('/api', config)
  .route('/api/content', contentExport)
  .route('/api/messages', help)
  .route('/api/messages', messages)
  .route('/api/news', news)
  .route('/api/scores', leaderboards)
  .route('/api/storage', storage)
  .route('/api/support', usage)
  .route('/api/utils/account', certificates)
  .route('/api/utils/account', newsletter)
  .route('/content', sync)
  .route('/content', userApps)
  .route('/data', course);
