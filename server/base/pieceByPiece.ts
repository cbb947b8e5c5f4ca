import { setImmediate } from 'node:timers/promises';
import { oneAtATime } from '../../app/platform/oneAtATime';

const PIECE_BYTES = 64 * 1024;

/** As many as the process has threads for files. */
const lines = Array.from({ length: 4 }, oneAtATime);
let asked = 0;

/**
 * An answer of so many bytes, read as its client takes them. Of all answers, a few pieces at a time are read: the process takes in
 * one new connection between two rounds of what it has to do, so a round has to be short.
 */
export function pieceByPiece(
  length: number,
  read: (start: number, end: number) => Uint8Array | Promise<Uint8Array>,
): ReadableStream<Uint8Array> {
  let [position, isGone] = [0, false];
  const pull = (stream: ReadableStreamDefaultController<Uint8Array>) =>
    lines[asked++ % lines.length]!(async () => {
      await setImmediate();
      if (isGone) return;
      const piece = await read(position, Math.min(position + PIECE_BYTES, length));
      position += piece.length;
      stream.enqueue(piece);
      if (position >= length) stream.close();
    });
  const cancel = () => {
    isGone = true;
  };
  return new ReadableStream({ pull, cancel }, { highWaterMark: 0 });
}
