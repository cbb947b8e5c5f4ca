import { EventEmitter } from 'node:events';
import type { HttpBindings } from '@hono/node-server';
import { expect, it } from 'vitest';
import { Pile } from './Pile';

const MB = 1_000_000;

it('when all hold too much, the largest pile goes, and a client that hangs up leaves nothing', async () => {
  const connections = Array.from({ length: 3 }, () => new EventEmitter());
  const [small, large, other] = connections.map((connection) => new Pile(connection as HttpBindings['outgoing'])) as [Pile, Pile, Pile];
  small.add(Buffer.from('kept'));
  large.add(Buffer.alloc(80 * MB));
  const read = large.stream().getReader();
  other.add(Buffer.alloc(75 * MB));
  await expect(read.read()).rejects.toMatchObject({ status: 503 });
  expect(() => large.add(Buffer.alloc(1))).toThrow('busy');
  connections[2]!.emit('close');
  new Pile().add(Buffer.alloc(140 * MB));
  expect(`${small.takeAll()}`).toBe('kept');
});
