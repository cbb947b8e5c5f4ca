const SAMPLE_BYTES = 2;
const LOUDEST = 0x7fff;

const numbers = (...values: number[]) => new Int32Array(values);

/** Samples from -1 to 1 of one channel, as a WAV file. It counts from the lowest byte up, as all browsers' machines do. */
export function toWav(samples: Float32Array, sampleRate: number): Blob {
  const sound = Int16Array.from(samples, (sample) => Math.max(-1, Math.min(1, sample)) * LOUDEST);
  // 16 bytes tell: plain samples, one channel; the rate in samples and in bytes; bytes and bits of a sample.
  const format = numbers(16, 0x1_0001, sampleRate, sampleRate * SAMPLE_BYTES, 0x10_0002);
  const size = sound.byteLength;
  return new Blob(['RIFF', numbers(36 + size), 'WAVEfmt ', format, 'data', numbers(size), sound], { type: 'audio/wav' });
}
