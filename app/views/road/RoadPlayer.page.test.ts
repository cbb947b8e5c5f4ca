import '../../../test/phone';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { Card } from '../../models/Card';
import { CONST } from '../../utils/constants/Constants';
import { openTestCourse } from '../../utils/database/testCourse';
import { Localization } from '../../utils/localization/Localization';
import { MediaTool } from '../../utils/sound/MediaTool';
import { SoundManager } from '../../utils/sound/SoundManager';
import { SoundSynthesis } from '../../utils/sound/SoundSynthesis';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { RoadPlayer } from './RoadPlayer';
import { RoadVoice } from './RoadVoice';
import { CHOOSE_CARDS_MODE, roadSettings } from './roadSettings';
import { savedPlaylist } from './savedPlaylist';

const TEXT_MS = 2000;

let player: RoadPlayer;
/** Each text that the phone began to speak, and the second at which it did. */
let spoken: string[];
let announced: string[];

const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
const listedIds = () =>
  savedPlaylist()
    .read()
    ?.cards.map(({ id }) => id);
const failRecordings = (name: string) => vi.spyOn(HTMLMediaElement.prototype, 'play').mockRejectedValue(new DOMException('', name));

beforeEach(async () => {
  localStorage.clear();
  await openTestCourse({ cards: Array(60).fill({ flags: 'LITE' }), localized: { SOUND_SYNTHESIS: true } });
  CachedVariable.clearAllAndReset();
  await CachedVariable.loadAll();
  await roadSettings.cardCount.set(3);
  await RoadVoice.init();
  player = new RoadPlayer();
  await player.open();

  vi.useFakeTimers({ now: 0 });
  [spoken, announced] = [[], []];
  // The recordings of these cards cannot be played, so the voice says both sides.
  failRecordings('NotSupportedError');
  vi.spyOn(window.phone.plugins.TextToSpeech!, 'speak').mockImplementation(({ text }) => {
    spoken.push(`${text} at ${Date.now() / 1000}`);
    return new Promise((done) => setTimeout(done, TEXT_MS));
  });
  const stops = (['started', 'paused'] as const).map((name) => SoundSynthesis.on(`hands-free-${name}`, () => announced.push(name)));
  return () => {
    player.close();
    for (const stop of stops) stop();
    vi.restoreAllMocks();
    vi.useRealTimers();
  };
});

it('the pause to guess is as long as the question and the thinking time, and only the first card waits before it', async () => {
  await roadSettings.thinkingTimeMs.set(5000);
  player.play();
  await pass(24);
  expect(spoken).toEqual(['en 1 at 0', 'es 1 at 10.5', 'en 2 at 14', 'es 2 at 23']);
});

it.each([
  ['question', 1, ['en 1 at 0', 'en 1 at 1', 'es 1 at 7.5']],
  ['guess', 4, ['en 1 at 0', 'en 1 at 4', 'es 1 at 10.5']],
  ['answer', 7, ['en 1 at 0', 'es 1 at 6.5', 'en 1 at 7', 'es 1 at 13.5']],
])('pause and play during the %s start the card again, once', async (_, seconds, expected) => {
  player.play();
  await pass(seconds);
  player.pause();
  player.play();
  await pass(9);
  expect(spoken).toEqual(expected);
});

it.each([
  ['a pause', () => player.pause()],
  ['a sound that the system interrupts', () => MediaTool.pause()],
  ['a speech that is stopped', () => SoundManager.stopCurrentSound()],
  ['closing', () => player.close()],
])('after %s nothing follows, and the place is saved', async (_, interrupt) => {
  player.play();
  await pass(11);
  interrupt();
  await pass(60);
  expect([spoken.at(-1), player.isPlaying, savedPlaylist().read()?.currentIndex]).toEqual(['en 2 at 10', false, 1]);
  expect(announced).toEqual(['started', 'paused']);
});

it.each([
  ['a recording', () => failRecordings('NotAllowedError'), ['en 1 at 0']],
  ['to speak', () => vi.spyOn(window.phone.plugins.TextToSpeech!, 'speak').mockRejectedValue(new Error('not-allowed')), []],
])('it pauses at its card when the browser refuses %s', async (_, refuse, expected) => {
  refuse();
  player.play();
  await pass(60);
  expect([spoken, player.isPlaying, player.list?.queuePointer]).toEqual([expected, false, 0]);
});

it('without a voice for the learned language it passes over own cards, and stops at one of the course', async () => {
  Localization.LOCALIZED = { ...Localization.LOCALIZED, LANGUAGE_ORIGINAL: 'ru' };
  player.list!.currentCard!.attributes.linked_card = '1';
  const told = vi.fn();
  player.on('unplayable', told);
  player.play();
  await pass(7);
  expect([player.isCardSilent, player.isPlaying]).toEqual([true, true]);
  await pass(60);
  expect([told.mock.calls.length, player.isPlaying, player.list?.currentCard?.id]).toEqual([1, false, 2]);
});

it('an iPhone plays silence between the sides', async () => {
  window.phone.become('ios');
  onTestFinished(() => window.phone.become('android'));
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue();
  player.play();
  await pass(3);
  expect(play.mock.contexts.map((element) => (element as HTMLAudioElement).src)).toEqual([expect.stringMatching(/silent\.mp3$/)]);
});

it('it stops at the end of the list, which begins again at the next visit, and plays a new one when asked', async () => {
  player.play();
  await pass(11);
  player.pause();
  player.play();
  await pass(600);
  const nextVisit = new RoadPlayer();
  await nextVisit.open();
  expect([nextVisit.list?.queuePointer, listedIds()]).toEqual([0, [1, 2, 3]]);
  expect([player.list?.isDone, announced]).toEqual([true, ['started', 'paused', 'started', 'paused']]);
  player.play();
  await pass(1);
  expect([spoken.at(-1), player.list?.progress]).toEqual(['en 1 at 611', 3]);
});

it('it does not go on playing an empty list', async () => {
  await roadSettings.chooseCardsMode.set(CHOOSE_CARDS_MODE.FAVOURITE_CARDS);
  const fetched = player.resetCards();
  player.play();
  await fetched;
  expect([player.isPlaying, announced]).toEqual([false, ['started', 'paused']]);
});

it('a long list arrives whole', async () => {
  await roadSettings.cardCount.set(55);
  await player.resetCards();
  expect(listedIds()).toHaveLength(55);
});

it('a restored list of new cards keeps those of the learning stack, and takes no others from it', async () => {
  await (await Card.load(40))!.setState(CONST.STATE_TOLEARN);
  await player.resetCards();
  await (await Card.load(41))!.setState(CONST.STATE_TOLEARN);
  await player.open();
  expect(listedIds()).toEqual([40, 1, 2]);
});

it.each(['{"cards":', 'null', '{"currentIndex":1,"cards":[null]}', '{"currentIndex":1,"cards":[{"id":"1) OR (1","idx":0}]}'])(
  'the saved list %s counts as none',
  async (text) => {
    localStorage[Object.keys(localStorage).find((key) => key.startsWith('road_playinglist'))!] = text;
    await player.open();
    expect([listedIds(), player.list?.queuePointer]).toEqual([[1, 2, 3], 0]);
  },
);
