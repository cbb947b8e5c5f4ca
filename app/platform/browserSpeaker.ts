import { clock } from './clock';
import type { Speaker } from './speech';

const VOICES_MS = 2500;

const synthesis = (): SpeechSynthesis | undefined => globalThis.speechSynthesis;
const voices = () => synthesis()?.getVoices() ?? [];

/** One wait is enough: a browser without voices never tells. */
let arrival: Promise<unknown> | undefined;
const voicesArrive = () => Promise.race([new Promise((resolve) => (synthesis()!.onvoiceschanged = resolve)), clock.wait(VOICES_MS)]);

export const browserSpeaker: Speaker = {
  voices,

  async load() {
    if (!synthesis() || voices().length > 0) return;
    arrival ??= voicesArrive();
    await arrival;
  },

  speak: ({ text, ...manner }, voice = voices().find(({ lang }) => lang === manner.lang)) =>
    new Promise((resolve, reject) => {
      const utterance = Object.assign(new SpeechSynthesisUtterance(text), manner, voice && { voice });
      utterance.onend = () => resolve();
      utterance.onerror = ({ error }) => reject(new Error(error));
      synthesis()!.speak(utterance);
    }),

  stop() {
    // Some browsers lose what is spoken right after a needless cancelling.
    if (synthesis()?.speaking || synthesis()?.pending) synthesis()!.cancel();
  },
};
