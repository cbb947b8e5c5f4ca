import type { Context } from 'hono';
import { pieceByPiece } from './pieceByPiece';

/** Answers bytes that many answers share. Sent as a whole, each client that does not read would hold a copy of them. */
export function sendShared(c: Context, bytes: Uint8Array<ArrayBuffer>, headers: Record<string, string>): Response {
  const body = pieceByPiece(bytes.length, (start, end) => bytes.subarray(start, end));
  return c.newResponse(body, 200, { ...headers, 'Content-Length': `${bytes.length}` });
}
