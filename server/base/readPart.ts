import type { Stats } from 'node:fs';
import { open } from 'node:fs/promises';

const CHUNK_BYTES = 256 * 1024;

/**
 * The bytes of a file from `start` to `end`, both included. The file is open only while a chunk is read: a client may stall or
 * hang up without the stream ever hearing of it, and enough of those would use up the process's descriptors.
 */
export function readPart(file: string, version: Stats, start: number, end: number): ReadableStream<Uint8Array> {
  let position = start;
  const pull = async (stream: ReadableStreamDefaultController<Uint8Array>) => {
    const chunk = await readChunk(file, version, position, Math.min(CHUNK_BYTES, end + 1 - position));
    position += chunk.length;
    stream.enqueue(chunk);
    if (position > end) stream.close();
  };
  return new ReadableStream({ pull }, { highWaterMark: 0 });
}

async function readChunk(file: string, version: Stats, position: number, length: number): Promise<Uint8Array> {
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
