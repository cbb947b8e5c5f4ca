/*
 * Records a generated tone through `recorder` and measures the result, so that a wrong sample rate
 * or a silent recording shows. It also follows the microphone's tracks to see that they are
 * stopped, whether the recording ran or was called off.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { recorder } from './recorder';

const TONE_HZ = 1000;
const SECONDS = 1;

let tone: OscillatorNode;

/** A microphone that hears one tone. */
function openMicrophone(): MediaStream {
  const context = new AudioContext();
  const output = context.createMediaStreamDestination();
  tone = new OscillatorNode(context, { frequency: TONE_HZ });
  tone.connect(output);
  tone.start();
  return output.stream;
}

async function measure(sound: Blob) {
  const buffer = await new AudioContext().decodeAudioData(await sound.arrayBuffer());
  const samples = buffer.getChannelData(0);
  // A wave starts where the samples rise through zero. At 48000 samples a second a tone of 1000 Hz
  // has such a start every 48 samples.
  const starts = [...samples.keys()].filter((i) => i > 0 && samples[i - 1]! < 0 && samples[i]! >= 0);
  // The usual length of a wave, since a busy machine leaves gaps.
  const lengths = starts
    .slice(1)
    .map((start, i) => start - starts[i]!)
    .sort((one, other) => one - other);
  return { seconds: buffer.duration, hertz: buffer.sampleRate / lengths[lengths.length >> 1]! };
}

let stream: MediaStream;
const isReleased = () => stream.getTracks().every(({ readyState }) => readyState === 'ended');
const ask = () => vi.spyOn(navigator.mediaDevices, 'getUserMedia');

beforeEach(async () => {
  // Browsers may keep an `AudioContext` suspended until the page has had a user's gesture.
  await userEvent.click(document.body);
  stream = openMicrophone();
  return () => vi.restoreAllMocks();
});

// The agent chooses the way of recording: the first goes through the worklet to a WAV, the second
// through `MediaRecorder` where the browser has one.
it.each([
  ['a computer', 'Mozilla/5.0 (X11; Linux x86_64)'],
  ['a phone', 'Mozilla/5.0 (Linux; Android 14; Pixel 8)'],
])('records what the microphone of %s hears, and releases it', async (_, agent) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent);
  ask().mockResolvedValue(stream);
  const end = new AbortController();
  // By the clock of the sound, which falls behind on a busy machine.
  tone.onended = () => end.abort();
  // The tone is told to stop one second after the microphone listens, and its end aborts the
  // signal that ends the recording.
  const sound = await recorder.record(end.signal, () => tone.stop(tone.context.currentTime + SECONDS));
  const { seconds, hertz } = await measure(sound!);
  expect(seconds).toBeGreaterThan(SECONDS / 2);
  expect(Math.abs(hertz - TONE_HZ)).toBeLessThan(0.1 * TONE_HZ);
  expect(isReleased()).toBe(true);
});

it('releases a microphone that comes when nobody waits for it any more', async () => {
  const end = new AbortController();
  // The signal comes while the microphone is still being opened, so `record` has a stream to
  // release but must not call `onStart`.
  ask().mockImplementation(async () => {
    end.abort();
    return stream;
  });
  const onStart = vi.fn();
  expect(await recorder.record(end.signal, onStart)).toBeUndefined();
  expect([onStart.mock.calls, isReleased()]).toEqual([[], true]);
});

it('tells when the learner does not allow it', async () => {
  ask().mockRejectedValue(new DOMException('', 'NotAllowedError'));
  await expect(recorder.record(new AbortController().signal, () => {})).rejects.toMatchObject({ code: 'refused' });
});
