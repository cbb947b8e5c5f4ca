import type { Stats } from 'node:fs';
import { open } from 'node:fs/promises';
import { pieceByPiece } from './pieceByPiece';

/**
 * The bytes of a file from `start` to `end`, both included. The file is open only while a piece is read: a client may stall or
 * hang up without the stream ever hearing of it, and enough of those would use up the process's descriptors.
 */
export const readPart = (file: string, version: Stats, start: number, end: number): ReadableStream<Uint8Array> =>
  pieceByPiece(end + 1 - start, (from, to) => readPiece(file, version, start + from, to - from));

async function readPiece(file: string, version: Stats, position: number, length: number): Promise<Uint8Array> {
  const handle = await open(file);
  try {
    const { buffer, bytesRead } = await handle.read(new Uint8Array(length), 0, length, position);
    const { size, mtimeMs } = await handle.stat();
    if (!bytesRead || size !== version.size || mtimeMs !== version.mtimeMs) throw new Error(`${file} changed while it was sent.`);
    return buffer.subarray(0, bytesRead);
  } finally {
    await handle.close();
  }
}
