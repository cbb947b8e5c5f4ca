import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import { COMPRESSIBLE_CONTENT_TYPE_REGEX } from 'hono/compress';
import type { FoundFile } from './findFile';

/** Packing a smaller file gains nothing, and a larger one is packed on its way rather than held in memory. */
const [LEAST_BYTES, MOST_BYTES] = [1024, 16_000_000];

type Bytes = Uint8Array<ArrayBuffer>;

const packed = new Map<string, { name: string; etag: string; bytes: Promise<Bytes> }>();

export const isWorthPacking = (type: string, { version }: FoundFile): boolean =>
  COMPRESSIBLE_CONTENT_TYPE_REGEX.test(type) && version.size >= LEAST_BYTES && version.size <= MOST_BYTES;

/** A file in gzip, made once for each of its versions: every first visit would else wait for that. */
export function readPacked(name: string, etag: string, read: () => ReadableStream<Uint8Array> | null): Promise<Bytes> {
  // On a disk that ignores case, a client could ask for one file by countless names.
  const key = name.toLowerCase();
  const known = packed.get(key);
  if (known?.name === name && known.etag === etag) return known.bytes;
  const bytes = new Response(read()).arrayBuffer().then((plain) => promisify(gzip)(plain));
  packed.set(key, { name, etag, bytes });
  bytes.catch(() => packed.delete(key));
  return bytes;
}
