import '../../../test/phone';
import { beforeAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { clock } from '../../platform/clock';
import { ZORV } from '../base/ZORV';
import { Localization } from '../localization/Localization';
import { readLocalized } from '../localization/LocalizedRecord';
import { MediaTool } from './MediaTool';
import { SoundManager } from './SoundManager';
import { SoundSynthesis } from './SoundSynthesis';

const SHORT = 10001;
const LONG = 10014;
const MISSING = 1;

const card = (id: number, { isOwn = false, keepsSound = true } = {}) => ({
  id,
  attributes: { original: `card ${id}`, flags: 'LITE' },
  isCreatedByUser: () => isOwn,
  isModifiedByUser: () => !keepsSound,
  preserveOriginalSoundWhenModifiedByUser: () => keepsSound,
});

const events: string[] = [];
for (const name of ['soundEnded', 'soundPaused', 'soundRefused'] as const) MediaTool.on(name, () => events.push(name));
const spoken = () => window.phone.calls.filter(({ method }) => method === 'speak').map(({ options }) => (options as { text: string }).text);

const waitForEnd = () => new Promise((resolve) => MediaTool.once('soundEnded', resolve));

/** A busy machine can take longer to start a recording than the player waits for one: it would have the text spoken instead. */
const stopPlayersClock = () => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });

/** Resolves with the player's element once the card's recording is heard. */
async function startPlaying(id: number): Promise<HTMLAudioElement> {
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play');
  SoundManager.play(card(id));
  await play.mock.results.at(-1)!.value;
  return play.mock.contexts.at(-1) as HTMLAudioElement;
}

beforeAll(() => userEvent.click(document.body));
beforeEach(() => {
  Localization.LOCALIZED = readLocalized({ LANGUAGE_ORIGINAL: 'es', SOUND_SYNTHESIS: true });
  events.length = 0;
  window.phone.calls.length = 0;
  return () => {
    MediaTool.stop();
    localStorage.clear();
    vi.restoreAllMocks();
    vi.useRealTimers();
  };
});

it('a sound that is played slower ends after its stretched duration', async () => {
  stopPlayersClock();
  SoundManager.setPlaybackRate(0.5);
  const start = clock.now();
  SoundManager.play(card(SHORT));
  await waitForEnd();
  const took = clock.now() - start;
  expect(MediaTool.getAudioDuration()).toBeGreaterThan(0.3);
  expect(took).toBeGreaterThanOrEqual(MediaTool.getAudioDuration() * 2000 - 50);
});

it('of two sounds only the newer one tells its end, while an interface sound disturbs neither', async () => {
  stopPlayersClock();
  const element = await startPlaying(SHORT);
  SoundManager.play(card(LONG));
  SoundManager.playUISound('pageflipping.mp3');
  await waitForEnd();
  expect([element.ended, element.src]).toEqual([true, expect.stringContaining(`${LONG}`)]);
  await vi.runAllTimersAsync();
  expect(events).toEqual(['soundEnded']);
});

it.each([
  ['a missing file', card(MISSING)],
  ["the learner's own card", card(SHORT, { isOwn: true })],
  ['a changed text', card(SHORT, { keepsSound: false })],
])('%s is spoken', async (_, one) => {
  SoundManager.play(one);
  await waitForEnd();
  expect(spoken()).toEqual([one.attributes.original]);
});

it('looks for files without disturbing what plays, and then speaks inside the tap for one that is missing', async () => {
  const absent = card(MISSING + 1);
  await SoundSynthesis.init();
  stopPlayersClock();
  SoundManager.play(card(LONG));
  await Promise.all([waitForEnd(), SoundManager.checkIfFileExists(absent), SoundManager.checkIfFileExists(card(SHORT))]);
  vi.useRealTimers();
  expect([events, spoken()]).toEqual([['soundEnded'], []]);

  const play = vi.spyOn(HTMLMediaElement.prototype, 'play');
  SoundManager.play(absent);
  expect(play).not.toHaveBeenCalled();
  await expect.poll(spoken).toEqual([absent.attributes.original]);
  expect(MediaTool.getAudioDuration()).toBe(-1);
  SoundManager.play(card(SHORT));
  expect(play).toHaveBeenCalledOnce();
});

it('does not speak for a missing file that nobody waits for any more', async () => {
  stopPlayersClock();
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play');
  SoundManager.play(card(MISSING));
  SoundManager.stopCurrentSound();
  const element = play.mock.contexts[0] as HTMLAudioElement;
  await new Promise((resolve) => element.addEventListener('error', resolve));
  await vi.runAllTimersAsync();
  expect([events, spoken()]).toEqual([[], []]);
});

it.each([
  ['a stop', () => SoundManager.stopCurrentSound(), []],
  ['the end of a dialog', () => SoundManager.trigger('dialogEnded'), []],
  ['another text', () => SoundManager.playWithSoundSynthesis('otro'), ['otro']],
])('%s cancels a sound whose file is still being looked for', async (_, cancel, heard) => {
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play');
  for (const found of ['found.mp3', undefined]) {
    const playing = MediaTool.playWhenFound(Promise.resolve(found), { standIn: () => events.push('standIn') });
    cancel();
    await playing;
  }
  await expect.poll(() => [...new Set(spoken())]).toEqual(heard);
  expect([play.mock.calls, events.includes('standIn')]).toEqual([[], false]);
});

it('speaks an "&" whatever letters follow it', async () => {
  SoundManager.playWithSoundSynthesis('por&#38;para');
  await expect.poll(spoken).toEqual(['por&para']);
});

it('reports the end where the device has no voice either', async () => {
  Localization.LOCALIZED = readLocalized({ LANGUAGE_ORIGINAL: 'ru', SOUND_SYNTHESIS: true });
  SoundManager.play(card(MISSING));
  await waitForEnd();
  expect(spoken()).toEqual([]);
});

it('reports the end where the browser plays nothing before the first tap', async () => {
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockRejectedValue(new DOMException('', 'NotAllowedError'));
  SoundManager.play(card(SHORT));
  await waitForEnd();
  expect([events, spoken()]).toEqual([['soundRefused', 'soundEnded'], []]);
});

it('reports the end of a sound that never arrives', async () => {
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockReturnValue(new Promise(() => {}));
  vi.useFakeTimers();
  SoundManager.play(card(SHORT));
  await vi.advanceTimersByTimeAsync(6000);
  expect([spoken(), events]).toEqual([[`card ${SHORT}`], ['soundEnded']]);
});

it('a phone call ends a spoken text, hands-free too', async () => {
  SoundSynthesis.trigger('hands-free-started');
  onTestFinished(() => SoundSynthesis.trigger('hands-free-paused'));
  SoundManager.playWithSoundSynthesis(`-Hola. -${'Buenos días. '.repeat(50)}`);
  await expect.poll(spoken).toEqual([expect.stringMatching(/^Hola. Buenos/)]);
  window.phone.calls.length = 0;
  window.phone.emit('PhoneCalls', 'incomingCall');
  await expect.poll(() => window.phone.calls).toMatchObject([{ plugin: 'TextToSpeech', method: 'stop' }]);
  expect(events).toEqual(['soundPaused']);
});

it('is silenced by the system, and when the app goes to the background, unless it plays hands-free', async () => {
  stopPlayersClock();
  (await startPlaying(LONG)).pause();
  await new Promise((resolve) => MediaTool.once('soundPaused', resolve));

  const element = await startPlaying(LONG);
  SoundSynthesis.trigger('hands-free-started');
  ZORV.trigger('app-paused');
  expect(element.paused).toBe(false);
  SoundSynthesis.trigger('hands-free-paused');
  ZORV.trigger('app-paused');
  expect(element.paused).toBe(true);
  expect(events).toEqual(['soundPaused', 'soundPaused']);
});

it('holds the session of an iPhone only as long as a sound is to go on behind the locked screen', () => {
  const audioSession = { type: 'auto' };
  Object.assign(navigator, { audioSession });
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'audioSession'));
  SoundManager.play(card(LONG), { playAudioWhenScreenIsLocked: true });
  expect(audioSession.type).toBe('playback');
  SoundManager.trigger('dialogEnded');
  expect(audioSession.type).toBe('auto');
});
