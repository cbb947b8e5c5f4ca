/*
 * Simulates speech without sound: `speak` rejects a language that isn't in the list, and otherwise
 * resolves after 20 ms per character, so "Hola" takes 80 ms. It shares its timer and resolver with
 * `stop`, which reaches the latest speech alone.
 */
import type { TextToSpeechPlugin } from '@capacitor-community/text-to-speech';

const voices = ['es-MX', 'es-ES', 'en-US', 'fr-FR', 'ar-001', 'zh-HK'].map((lang) => ({
  lang,
  name: `Voice of ${lang}`,
  voiceURI: `voice.${lang}`,
  default: false,
  localService: true,
}));

let timer: ReturnType<typeof setTimeout>;
let finish = () => {};

export default {
  getSupportedVoices: async () => ({ voices }),

  speak: ({ text, lang }) =>
    new Promise((resolve, reject) => {
      if (!voices.some((voice) => voice.lang === lang)) return reject(new Error('This language is not supported.'));
      finish = resolve;
      timer = setTimeout(resolve, text.length * 20);
    }),

  async stop() {
    // With the timer gone, the promise of a stopped speech stays open on Android.
    clearTimeout(timer);
    // Android never tells of a speech that was stopped.
    if (window.phone.platform === 'ios') finish();
  },
} satisfies Partial<TextToSpeechPlugin>;
