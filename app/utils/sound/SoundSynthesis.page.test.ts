import '../../../test/phone';
import { beforeEach, expect, it } from 'vitest';
import { openTestCourse } from '../database/testCourse';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import { readLocalized } from '../localization/LocalizedRecord';
import { CachedVariable } from '../variables/CachedVariable';
import { cleanTextForTTS } from './cleanTextForTTS';
import { SoundSynthesis } from './SoundSynthesis';

const said = () => window.phone.calls.filter(({ method }) => method === 'speak').map(({ options }) => options);

beforeEach(() => {
  Localization.LOCALIZED = readLocalized({ LANGUAGE_ORIGINAL: 'es', SOUND_SYNTHESIS: true });
  window.phone.calls.length = 0;
});

it.each([
  // text of a card → what is read
  ['animado(a)', 'animado'],
  ['<b>el</b> ni&ntilde;o [m.] &amp; la niña (f.)', 'el niño & la niña'],
  ['- ¿Qué tal? -> Bien', '¿Qué tal? - Bien'],
  ['uno (a) dos (b) tres', 'uno dos tres'],
  ['Quelle heure est-il ? - Où vas-tu ?', 'Quelle heure est-il ? Où vas-tu ?'],
  ['yo soy<br />tú eres', 'yo soy tú eres'],
])('reads "%s" as "%s"', (html, expected) => {
  expect(cleanTextForTTS(html)).toBe(expected);
});

it('speaks the learned language unless told otherwise, and nothing for a text without words', async () => {
  expect(await SoundSynthesis.play('hola')).toBe(true);
  expect(await SoundSynthesis.play('bonjour', { language: 'fr', isMuted: true })).toBe(true);
  expect(await SoundSynthesis.play('(m.)')).toBe(true);
  expect(said()).toEqual([
    expect.objectContaining({ text: 'hola', lang: 'es-ES', volume: 1 }),
    expect.objectContaining({ text: 'bonjour', lang: 'fr-FR', volume: 0 }),
  ]);
});

it('tells of a missing voice, and lets nobody wait for it', async () => {
  const missing: string[] = [];
  SoundSynthesis.on('voiceMissing', (language) => missing.push(language));
  expect(await SoundSynthesis.play('你好', { language: 'cn' })).toBe(true);
  expect([missing, said()]).toEqual([['cn'], []]);
});

it('speaks with the voice that the learner chose for the learned language', async () => {
  await SoundSynthesis.init();
  localStorage.setItem('ORIGINAL_TTS_VOICE_ES-ES', 'voice.es-MX');
  await SoundSynthesis.play('hola');
  localStorage.clear();
  expect(said()).toEqual([expect.objectContaining({ lang: 'es-MX', voice: 0 })]);
});

it("notes the device's voices, and speaks at the learner's pace, which is never above normal", async () => {
  await openTestCourse({ cards: [] });
  await CachedVariable.loadAll();
  Localization.LOCALIZED = { ...Localization.LOCALIZED, SOUND_SYNTHESIS: true };
  Device.generatedUuid = 'mine';
  await SoundSynthesis.init();
  expect(CachedVariable.get('voices-mine')).toBe('es-MX,es-ES,en-US,fr-FR,ar-001,zh-HK');

  window.phone.calls.length = 0;
  for (const rate of [0.4, 1.5]) {
    await SoundSynthesis.adjustSpeechRate(rate);
    await SoundSynthesis.play('hola');
  }
  expect(said()).toMatchObject([{ rate: 0.4 }, { rate: 1 }]);
});
