/** What TypeScript does not know of the thread that this file runs in. */
declare class AudioWorkletProcessor {
  readonly port: MessagePort;
}
declare function registerProcessor(name: string, processor: typeof AudioWorkletProcessor): void;

/** Hands on each block of samples that the microphone delivers. */
class Microphone extends AudioWorkletProcessor {
  process([input]: Float32Array[][]): boolean {
    const samples = input?.[0];
    // The block is used again for the next samples, so a copy travels.
    if (samples) this.port.postMessage(samples.slice());
    return true;
  }
}

registerProcessor('microphone', Microphone);
