import '../../test/phone';
import { beforeAll, describe, expect, it, vi } from 'vitest';
import TextToSpeech from '../../test/phone/TextToSpeech';
import { speech } from './speech';

const { voices } = await TextToSpeech.getSupportedVoices();

/** A browser's speech, which gets its voices late and reports a speech that was cancelled as an error. */
function stubBrowser() {
  const said: SpeechSynthesisUtterance[] = [];
  const synthesis = {
    speaking: false,
    onvoiceschanged: () => {},
    getVoices: (): object[] => [],
    speak(utterance: SpeechSynthesisUtterance) {
      said.push(utterance);
      synthesis.speaking = true;
      setTimeout(() => synthesis.speaking && utterance.onend?.({} as SpeechSynthesisEvent), 50);
    },
    cancel() {
      synthesis.speaking = false;
      said.at(-1)?.onerror?.({ error: 'canceled' } as SpeechSynthesisErrorEvent);
    },
  };
  setTimeout(() => {
    synthesis.getVoices = () => voices;
    synthesis.onvoiceschanged();
  }, 50);
  Object.assign(window, { androidBridge: undefined, webkit: undefined });
  vi.stubGlobal('speechSynthesis', synthesis);
  vi.stubGlobal(
    'SpeechSynthesisUtterance',
    class {
      constructor(readonly text: string) {}
    },
  );
  return () => said;
}

function becomePhone(platform: 'android' | 'ios') {
  window.phone.become(platform);
  window.phone.calls.length = 0;
  return () => window.phone.calls.filter(({ method }) => method === 'speak').map(({ options }) => options);
}

describe.each([
  { where: 'in a browser', enter: stubBrowser },
  { where: 'on an Android phone', enter: () => becomePhone('android') },
  { where: 'on an iPhone', enter: () => becomePhone('ios') },
])('speech $where', ({ enter }) => {
  const manner = { text: 'buenos días', rate: 0.5, volume: 1 };
  let said: () => unknown[];

  beforeAll(async () => {
    said = enter();
    await speech.load();
  });

  it.each([
    // wanted → voices, the nearest first
    ['es-ES', ['es-ES', 'es-MX']],
    ['ar-XA', ['ar-001']],
    ['zh-CN', []],
  ])('for %s takes the voices %j', (locale, expected) => {
    expect(speech.voices(locale).map(({ lang }) => lang)).toEqual(expected);
  });

  it('speaks to the end, in a language that the device knows', async () => {
    expect(await speech.speak(manner, 'ar-XA')).toBe(true);
    expect(said().at(-1)).toMatchObject({ ...manner, lang: 'ar-001' });
  });

  it('tells whoever waits that the text was cut short', async () => {
    const first = speech.speak(manner, 'es-ES');
    const second = speech.speak(manner, 'es-ES');
    expect(await first).toBe(false);
    speech.stop();
    expect(await second).toBe(false);
  });
});
