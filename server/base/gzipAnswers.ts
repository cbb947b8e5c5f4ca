import type { Context } from 'hono';
import { accepts } from 'hono/accepts';

/** For an answer that its handler has packed itself. All others are packed on their way. */
export const GZIP_HEADERS = { 'Content-Encoding': 'gzip', Vary: 'Accept-Encoding' };

export const takesGzip = (c: Context): boolean => accepts(c, { header: 'Accept-Encoding', supports: ['gzip'], default: '' }) === 'gzip';
