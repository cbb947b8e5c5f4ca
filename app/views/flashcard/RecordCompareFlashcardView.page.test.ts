import '../../../style/main.css';
import '../../../style/flashcard.css';
import { beforeEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ZORV } from '../../utils/base/ZORV';
import { Device } from '../../utils/device/Device';
import { STR } from '../../utils/localization/STR';
import { SoundManager } from '../../utils/sound/SoundManager';
import { RecordCompareFlashcardView } from './RecordCompareFlashcardView';
import { openTestStep } from './testStep';

let view: RecordCompareFlashcardView;
let stream: MediaStream;

beforeEach(async () => {
  await userEvent.click(document.body);
  stream = new AudioContext().createMediaStreamDestination().stream;
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(stream);
  vi.spyOn(URL, 'createObjectURL');
  const cards = [{ id: '10001' }, { id: '10002' }];
  view = (await openTestStep(RecordCompareFlashcardView, 'recordCompare', cards)) as RecordCompareFlashcardView;
  return () => vi.restoreAllMocks();
});

const button = (name: string) => page.getByRole('button', { name, exact: true });
const tap = (name: string) => userEvent.click(button(name));
const ownVoice = () => view.currentFace!.voice!.state;
/** How often the learner's voice was handed to the player. A short one is over before a test sees it play. */
const playbacks = () => vi.mocked(URL.createObjectURL).mock.calls.length;
const modelEnds = () => expect.poll(() => view.isModelPlaying).toBe(false);
const isMicrophoneOpen = () => stream.getTracks().some(({ readyState }) => readyState === 'live');

it('records once the card has been heard, plays that at once and again, and starts the next card without it', async () => {
  view.playListeningCard();
  view.startStopRecording();
  expect(navigator.mediaDevices.getUserMedia).not.toHaveBeenCalled();

  await modelEnds();
  await tap('Repeat & Record');
  await expect.element(button('Stop')).toBeVisible();
  await tap('Stop');
  await expect.poll(playbacks).toBe(1);
  await expect.poll(ownVoice).toBe('recorded');
  await tap('Listen to yourself');
  expect(playbacks()).toBe(2);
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
  await modelEnds();
  expect([ownVoice(), playbacks()]).toEqual(['recorded', 0]);
  await tap('Listen to yourself');
  expect(playbacks()).toBe(1);
});

it.each([
  ['the app goes to the background', () => ZORV.trigger('app-paused')],
  ['the screen is left', () => view.deactivate()],
  ['an example is read out', () => SoundManager.playWithSoundSynthesis('(m.)')],
])('releases the microphone and plays nothing when %s', async (_, interrupt) => {
  await modelEnds();
  await tap('Repeat & Record');
  await expect.poll(ownVoice).toBe('recording');
  interrupt();
  await expect.poll(isMicrophoneOpen).toBe(false);
  expect([ownVoice(), playbacks()]).toEqual(['recorded', 0]);
});

it('records once the microphone is allowed, whatever happened while the learner was asked', async () => {
  let allow = () => {};
  vi.mocked(navigator.mediaDevices.getUserMedia)
    .mockReturnValueOnce(new Promise(() => {}))
    .mockReturnValueOnce(new Promise((resolve) => (allow = () => resolve(stream))));
  await modelEnds();
  await tap('Repeat & Record');
  await tap('Listen');
  await modelEnds();
  await tap('Repeat & Record');
  ZORV.trigger('app-paused');
  allow();
  await expect.poll(ownVoice).toBe('recording');
  view.deactivate();
});

it('on Android the next sync tells that the microphone is allowed', async () => {
  vi.spyOn(Device, 'isAndroid', 'get').mockReturnValue(true);
  vi.spyOn(navigator.permissions, 'query').mockResolvedValue({ state: 'granted' } as PermissionStatus);
  await modelEnds();
  await tap('Repeat & Record');
  await expect.poll(() => Device.permissions).toBe('RECORD_AUDIO;');
  view.deactivate();
});

it('the buttons answer again after a recording that cut the card off and then failed', async () => {
  vi.mocked(navigator.mediaDevices.getUserMedia).mockRejectedValueOnce(new DOMException('', 'NotReadableError'));
  view.playListeningCard();
  view.recordAgain();
  await tap('Ok');
  await tap('Repeat & Record');
  await expect.poll(ownVoice).toBe('recording');
  view.deactivate();
});

it('explains the silence where Safari refuses to play, and plays with the tap on the answer', async () => {
  await modelEnds();
  vi.spyOn(Device, 'isSafariDesktop').mockReturnValue(true);
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockRejectedValueOnce(new DOMException('', 'NotAllowedError'));
  view.playListeningCard();
  await expect.element(page.getByText(STR.autoPlayRefusedTitle)).toBeVisible();
  await tap('Ok');
  await expect.poll(() => play.mock.calls).toHaveLength(2);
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
