/** @type {(values: number[]) => number} */
export const median = (values) => values.sort((a, b) => a - b)[values.length >> 1] ?? Number.NaN;

/**
 * How many times as long ours takes as the bare thing. Both run in turn, and each pair is compared by itself: a machine
 * that is quick at one time and slow at another is so for both.
 * @param {number} runs
 * @param {() => Promise<number>} ours answers its milliseconds, as `bare` does
 * @param {() => Promise<number>} bare
 */
export async function ratio(runs, ours, bare) {
  const ratios = [];
  for (let run = 0; run < runs; run++) ratios.push((await ours()) / (await bare()));
  return median(ratios);
}

/** @param {() => unknown} work */
export async function timed(work) {
  const start = performance.now();
  await work();
  return performance.now() - start;
}
