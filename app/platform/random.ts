/** The one door to chance. A test fixes the draw: `vi.spyOn(random, 'next').mockReturnValue(0.5)`. */
export const random = {
  /** From 0 up to, but not including, 1. */
  next: () => Math.random(),
  uuid: () => crypto.randomUUID(),
  /** The items in a new order. Every order is equally likely. */
  shuffled<T>(items: readonly T[]): T[] {
    const left = [...items];
    return items.map(() => left.splice(Math.floor(random.next() * left.length), 1)[0]!);
  },
};
