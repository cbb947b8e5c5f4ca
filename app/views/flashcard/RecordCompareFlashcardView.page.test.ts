import '../../../style/main.css';
import { beforeEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { clock } from '../../platform/clock';
import { STR } from '../../utils/STR';
import { RecordCompareFlashcardView } from './RecordCompareFlashcardView';
import { openTestStep } from './testStep';

let view: RecordCompareFlashcardView;
let stream: MediaStream;

beforeEach(async () => {
  await userEvent.click(document.body);
  stream = new AudioContext().createMediaStreamDestination().stream;
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(stream);
  const cards = [{ id: '10001' }, { id: '10002' }];
  view = (await openTestStep(RecordCompareFlashcardView, 'recordCompare', cards)) as RecordCompareFlashcardView;
  return () => vi.restoreAllMocks();
});

const button = (name: string) => page.getByRole('button', { name, exact: true });
const tap = (name: string) => userEvent.click(button(name));
const ownVoice = () => view.currentFace!.voice!.state;
const modelEnds = () => expect.poll(() => view.isModelPlaying, { timeout: 4000 }).toBe(false);
const isMicrophoneOpen = () => stream.getTracks().some(({ readyState }) => readyState === 'live');

it('records once the card has been heard, plays that at once and again, and starts the next card without it', async () => {
  view.playListeningCard();
  view.startStopRecording();
  expect(navigator.mediaDevices.getUserMedia).not.toHaveBeenCalled();

  await modelEnds();
  await tap('Repeat & Record');
  await expect.element(button('Stop')).toBeVisible();
  await clock.wait(400);
  await tap('Stop');
  await expect.poll(ownVoice).toBe('playing');
  await expect.poll(ownVoice).toBe('recorded');
  await tap('Listen to yourself');
  expect(ownVoice()).toBe('playing');
  await tap('Flip the card');
  await tap('Next');
  await expect.element(button('Repeat & Record')).toBeVisible();
  expect(ownVoice()).toBe('none');
});

it('turning the card ends the recording, so that only the card is heard, and the voice waits for a tap', async () => {
  await modelEnds();
  await tap('Repeat & Record');
  await expect.element(button('Stop')).toBeVisible();
  expect(isMicrophoneOpen()).toBe(true);
  await tap('Flip the card');
  await expect.poll(isMicrophoneOpen).toBe(false);
  expect([ownVoice(), view.isModelPlaying]).toEqual(['recorded', true]);
  await modelEnds();
  await tap('Listen to yourself');
  expect(ownVoice()).toBe('playing');
});

it('says why nothing is recorded, and the step goes on without a microphone', async () => {
  vi.mocked(navigator.mediaDevices.getUserMedia).mockRejectedValue(new DOMException('', 'NotAllowedError'));
  await modelEnds();
  await tap('Repeat & Record');
  await expect.element(page.getByText(STR.recordingRefused)).toBeVisible();
  await tap('Ok');
  await tap('Flip the card');
  await tap('Next');
  await expect.element(button('Repeat & Record')).toBeVisible();
});
