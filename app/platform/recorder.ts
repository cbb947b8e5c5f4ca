import workletAddress from './microphone.worklet?worker&url';
import { shell } from './shell';
import { toWav } from './wav';

/** "unsupported": there is no way to a microphone here. "refused": the learner or the system said no, or there is none. */
export class MicrophoneError extends Error {
  constructor(
    readonly code: 'unsupported' | 'refused',
    cause?: unknown,
  ) {
    super(`The microphone is ${code}: ${cause}`);
  }
}

/** Ends the capture and answers what was heard. */
type Capture = () => Blob | Promise<Blob>;

export const recorder = {
  /**
   * Records until the signal comes. Call it inside a tap. `onStart` tells when the microphone listens, which can take as long as the
   * learner needs to allow it. Answers nothing when the signal came first, and rejects with a `MicrophoneError`.
   * However it ends, the microphone is released.
   */
  async record(until: AbortSignal, onStart: () => void): Promise<Blob | undefined> {
    if (!navigator.mediaDevices) throw new MicrophoneError('unsupported');
    // Made before any waiting, or Safari keeps it silent.
    const context = compresses() ? undefined : new AudioContext();
    let stream: MediaStream | undefined;
    try {
      stream = await openMicrophone();
      const finish = context ? await captureSamples(context, stream) : captureCompressed(stream);
      if (until.aborted) return undefined;
      onStart();
      await new Promise((resolve) => until.addEventListener('abort', resolve));
      return await finish();
    } finally {
      for (const track of stream?.getTracks() ?? []) track.stop();
      void context?.close();
    }
  },
};

/** Phones have a recorder of their own in the web view, which spares them the work. */
const compresses = () => 'MediaRecorder' in globalThis && (shell.isNative() || /android/i.test(navigator.userAgent));

async function openMicrophone(): Promise<MediaStream> {
  try {
    // The voice as it is, so that it can be compared.
    return await navigator.mediaDevices.getUserMedia({ audio: { echoCancellation: true, noiseSuppression: true, autoGainControl: false } });
  } catch (error) {
    throw new MicrophoneError('refused', error);
  }
}

function captureCompressed(stream: MediaStream): Capture {
  const own = new MediaRecorder(stream);
  const sound = new Promise<Blob>((resolve) => (own.ondataavailable = ({ data }) => resolve(data)));
  own.start();
  return () => {
    // It has stopped by itself when the microphone was taken away.
    if (own.state === 'recording') own.stop();
    return sound;
  };
}

async function captureSamples(context: AudioContext, stream: MediaStream): Promise<Capture> {
  await context.audioWorklet.addModule(workletAddress);
  const blocks: Float32Array<ArrayBuffer>[] = [];
  const microphone = new AudioWorkletNode(context, 'microphone', { channelCount: 1, channelCountMode: 'explicit' });
  microphone.port.onmessage = ({ data }) => blocks.push(data);
  // Nothing comes out of it, but some browsers only run what leads to the speakers.
  context.createMediaStreamSource(stream).connect(microphone).connect(context.destination);
  return async () => toWav(new Float32Array(await new Blob(blocks).arrayBuffer()), context.sampleRate);
}
