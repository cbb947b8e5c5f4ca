/** The one door to chance. A test fixes the draw: `vi.spyOn(random, 'next').mockReturnValue(0.5)`. */
export const random = {
  /** From 0 up to, but not including, 1. */
  next: () => Math.random(),
  uuid: () => crypto.randomUUID(),
};
