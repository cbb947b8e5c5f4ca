/** @type {(values: number[]) => number} */
export const median = (values) => values.sort((a, b) => a - b)[values.length >> 1] ?? Number.NaN;

/**
 * How many times as long ours takes as the bare thing. The runs alternate, so that a busy machine slows both.
 * @param {number} runs
 * @param {() => Promise<number>} ours answers its milliseconds, as `bare` does
 * @param {() => Promise<number>} bare
 */
export async function ratio(runs, ours, bare) {
  /** @type {{ ours: number[], bare: number[] }} */
  const times = { ours: [], bare: [] };
  for (let run = 0; run < runs; run++) {
    times.ours.push(await ours());
    times.bare.push(await bare());
  }
  return median(times.ours) / median(times.bare);
}

/** @param {() => unknown} work */
export async function timed(work) {
  const start = performance.now();
  await work();
  return performance.now() - start;
}
