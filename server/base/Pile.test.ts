import { EventEmitter } from 'node:events';
import type { HttpBindings } from '@hono/node-server';
import { expect, it } from 'vitest';
import { Pile } from './Pile';

const MB = 1_000_000;

it('when all hold too much, the largest pile goes, and a client that hangs up leaves nothing', async () => {
  const connections = Array.from({ length: 3 }, () => new EventEmitter());
  const pileOf = (connection: EventEmitter, owner: number) => new Pile(owner, connection as HttpBindings['outgoing']);
  const [small, large, other] = connections.map(pileOf) as [Pile, Pile, Pile];
  small.add(Buffer.from('kept'));
  large.add(Buffer.alloc(80 * MB));
  const read = large.stream().getReader();
  other.add(Buffer.alloc(75 * MB));
  await expect(read.read()).rejects.toMatchObject({ status: 503 });
  expect(() => large.add(Buffer.alloc(1))).toThrow('busy');
  connections[2]!.emit('close');
  new Pile('last').add(Buffer.alloc(140 * MB));
  expect(`${small.takeAll()}`).toBe('kept');
});

it('who spreads much over many piles loses one of them, and others keep larger ones', () => {
  const flood = Array.from({ length: 100 }, () => new Pile('flooder'));
  const honest = new Pile('learner');
  honest.add(Buffer.alloc(4 * MB));
  for (const pile of flood) pile.add(Buffer.alloc(1.5 * MB));
  expect([honest, ...flood].filter(({ isGone }) => isGone)).toHaveLength(3);
  expect(honest.takeAll()).toHaveLength(4 * MB);
});
