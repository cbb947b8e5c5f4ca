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

it('who spreads much over many piles loses one of them, and others keep larger ones and many small ones', () => {
  const pilesOf = (owner: string, count: number, bytes: number) =>
    Array.from({ length: count }, () => {
      const pile = new Pile(owner);
      pile.add(Buffer.alloc(bytes));
      return pile;
    });
  const others = [...pilesOf('learner', 1, 4 * MB), ...pilesOf('class', 150, 20_000)];
  const floods = ['one', 'two', 'three'].flatMap((flooder) => pilesOf(flooder, 34, 1.5 * MB));
  const countGone = (piles: Pile[]) => piles.filter(({ isGone }) => isGone).length;
  expect([others, floods].map(countGone)).toEqual([0, 7]);
});
