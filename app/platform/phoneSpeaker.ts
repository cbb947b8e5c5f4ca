/*
 * Speaks through the phone's text-to-speech plugin. The voices are loaded once and kept, and an
 * empty list is asked for again at the next load.
 */
import { registerPlugin } from '@capacitor/core';
import type { TextToSpeechPlugin } from '@capacitor-community/text-to-speech';
import type { Speaker, Voice } from './speech';

const plugin = registerPlugin<TextToSpeechPlugin>('TextToSpeech');
let voices: Voice[] = [];

export const phoneSpeaker: Speaker = {
  voices: () => voices,

  async load() {
    if (voices.length === 0) voices = (await plugin.getSupportedVoices()).voices;
  },

  // The plugin takes a position in the list, found by identity, so the voice has to be an object
  // from `voices()`.
  speak: (sentence, voice) => plugin.speak({ ...sentence, voice: voice && voices.indexOf(voice) }),
  stop: () => void plugin.stop().catch(() => {}),
};
