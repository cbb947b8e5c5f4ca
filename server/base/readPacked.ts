import type { Stats } from 'node:fs';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import { COMPRESSIBLE_CONTENT_TYPE_REGEX } from 'hono/compress';
import { readPart } from './readPart';

/** Packing a smaller file gains nothing, and a larger one is packed on its way rather than held in memory. */
const [LEAST_BYTES, MOST_BYTES] = [1024, 16_000_000];

const packed = new Map<string, { file: string; etag: string; bytes: Promise<Uint8Array<ArrayBuffer>> }>();

export const isWorthPacking = (type: string, { size }: Stats): boolean =>
  COMPRESSIBLE_CONTENT_TYPE_REGEX.test(type) && size >= LEAST_BYTES && size <= MOST_BYTES;

/** A file in gzip, made once for each of its versions: every first visit would else wait for that. */
export function readPacked(file: string, version: Stats, etag: string): Promise<Uint8Array<ArrayBuffer>> {
  // On a disk that ignores case, a client could ask for one file by countless names.
  const key = file.toLowerCase();
  const known = packed.get(key);
  if (known?.file === file && known.etag === etag) return known.bytes;
  const bytes = new Response(readPart(file, version, 0, version.size - 1)).arrayBuffer().then((plain) => promisify(gzip)(plain));
  packed.set(key, { file, etag, bytes });
  bytes.catch(() => packed.delete(key));
  return bytes;
}
