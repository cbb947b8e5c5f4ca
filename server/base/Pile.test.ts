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

it.each([
  ['one account', 'larger ones', { accounts: 1, piles: 900, bytes: 170_000 }, { piles: 20, bytes: MB }],
  ['many accounts', 'smaller ones', { accounts: 200, piles: 4, bytes: 190_000 }, { piles: 150, bytes: 0.1 * MB }],
])('a flood from %s loses its own piles, and another account keeps many %s', (_, __, flood, kept) => {
  const pilesOf = (owner: number, { piles, bytes }: typeof kept) =>
    Array.from({ length: piles }, () => {
      const pile = new Pile(owner);
      pile.add(Buffer.alloc(bytes));
      return pile;
    });
  const flooding = Array.from({ length: flood.accounts }, (_, account) => pilesOf(account, flood)).flat();
  const others = pilesOf(-1, kept);
  expect(flooding.some(({ isGone }) => isGone)).toBe(true);
  expect(others.filter(({ isGone }) => isGone)).toEqual([]);
  for (const pile of [...flooding, ...others]) if (!pile.isGone) pile.takeAll();
});
