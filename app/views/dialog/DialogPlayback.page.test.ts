/*
 * Checks when playback goes on to the next line and when it falls silent, with two lines whose
 * sounds never end by themselves. The tests move a fake clock, trigger the end of a sound by hand
 * and compare the mode and the current index.
 */
import '../../../test/phone';
import { beforeEach, expect, it, vi } from 'vitest';
import { Card } from '../../models/Card';
import { ZORV } from '../../utils/base/ZORV';
import { cardClass, type StoredCard } from '../../utils/database/cardClass';
import { Localization } from '../../utils/localization/Localization';
import { readLocalized } from '../../utils/localization/LocalizedRecord';
import { MediaTool } from '../../utils/sound/MediaTool';
import { SoundSynthesis } from '../../utils/sound/SoundSynthesis';
import { DialogPlayback } from './DialogPlayback';

let playback: DialogPlayback;
const state = () => [playback.mode, playback.currentPlayingIndex];

function endAfter(ms: number): void {
  // The clock moves first, because playback measures the line's length when the end arrives.
  vi.advanceTimersByTime(ms);
  MediaTool.trigger('soundEnded');
}

beforeEach(() => {
  Localization.LOCALIZED = readLocalized({ LANGUAGE_ORIGINAL: 'es' });
  vi.useFakeTimers();
  // No sound ends by itself here.
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockReturnValue(new Promise(() => {}));
  playback = new DialogPlayback();
  playback.lines = [30101, 30102].map((id) => new Card({ ...cardClass, id } as StoredCard));
  // Vitest runs the returned function after each test. The pause ends this playback's listening to
  // the shared sound objects before the next one is built.
  return () => {
    playback.pause();
    vi.restoreAllMocks();
    vi.useRealTimers();
  };
});

it.each([
  // the line that plays, its length in ms → what follows
  [0, 200, ['silent', 0]],
  [0, 201, ['sequence', 1]],
  [1, 200, ['silent', 1]],
  [1, 201, ['silent', 0]],
])('line %i, over after %i ms, leads to %j', (index, ms, expected) => {
  playback.moveTo(index);
  playback.play();
  endAfter(ms);
  expect(state()).toEqual(expected);
});

it.each([
  ['the background', () => ZORV.trigger('app-paused')],
  ['a call', () => window.phone.emit('PhoneCalls', 'incomingCall')],
  ['a missing voice', () => SoundSynthesis.trigger('voiceMissing', 'es')],
  ['a browser that refuses', () => MediaTool.trigger('soundRefused')],
])('%s stops the dialog at its line, and a late end moves nothing', async (_, interrupt) => {
  playback.play();
  interrupt();
  await expect.poll(state).toEqual(['silent', 0]);
  endAfter(1000);
  expect(state()).toEqual(['silent', 0]);
});

it('a line that plays alone leads nowhere, not even at the end of a later sound', () => {
  playback.playAlone(0);
  endAfter(1000);
  // The first end already made playback silent and took its listeners away.
  endAfter(1000);
  expect(state()).toEqual(['silent', 0]);
});
