let last: Promise<unknown> = Promise.resolve();

/** One at a time: opening a database and loading a course into it must not cross. */
export function inTurn<T>(work: () => Promise<T>): Promise<T> {
  const result = last.then(work);
  last = result.catch(() => {});
  return result;
}
