import type { MiddlewareHandler } from 'hono';
import { origin, settings } from '../../app/platform/settings';

const companion = new URL(settings.companionHost, origin).origin;

/** No browser guesses the type of an answer, and only the app's own origin and the companion site may frame it. */
export const SAFE_HEADERS = {
  'X-Content-Type-Options': 'nosniff',
  'Content-Security-Policy': `frame-ancestors 'self'${companion === origin ? '' : ` ${companion}`}`,
};

/** For the server's own pages. */
export const PAGE_POLICY = `default-src 'self'; img-src 'self' data:; base-uri 'none'; ${SAFE_HEADERS['Content-Security-Policy']}`;

/** An answer that brings a policy of its own keeps it, as a page must that phones show in a frame. */
export const safeHeaders: MiddlewareHandler = async (c, next) => {
  await next();
  for (const [name, value] of Object.entries(SAFE_HEADERS)) if (!c.res.headers.has(name)) c.res.headers.set(name, value);
};
