import { browserSpeaker } from './browserSpeaker';
import { clock } from './clock';
import { phoneSpeaker } from './phoneSpeaker';
import { shell } from './shell';

/** `voiceURI` identifies the voice; `lang` is a tag such as "es-ES". */
export type Voice = Pick<SpeechSynthesisVoice, 'voiceURI' | 'name' | 'lang'>;

type Manner = {
  text: string;
  /** 1 is the normal speed. */
  rate: number;
  volume: number;
};

export interface Speaker {
  voices(): Voice[];
  /** Voices come some time after the start of the app. */
  load(): Promise<void>;
  /** Without a voice, the device has its own for the language. The promise may stay open when the speech is stopped. */
  speak(sentence: Manner & { lang: string }, voice?: Voice): Promise<void>;
  stop(): void;
}

/** Slow voices included. A speech that takes longer has lost its end. */
const CHARACTER_MS = 150;
/** For a speech to begin, and for the voices to come. */
const START_MS = 4000;

const speaker = () => (shell.isNative() ? phoneSpeaker : browserSpeaker);

/** Browsers on Android write "es_ES". */
const tag = ({ lang }: Voice) => lang.replace('_', '-');
const language = (locale: string) => locale.split('-')[0];
/** A voice from Hong Kong does not speak the Chinese of the mainland; elsewhere the region is an accent. */
const speaks = (voice: Voice, locale: string) =>
  tag(voice) === locale || (language(locale) !== 'zh' && language(tag(voice)) === language(locale));

let cut = () => {};

/** Speaks texts with the device's voices. A locale is a tag such as "es-ES". */
export const speech = {
  /** The voices for a language, those of the very region first. Empty until `load` has answered. */
  voices: (locale: string): Voice[] =>
    speaker()
      .voices()
      .filter((voice) => speaks(voice, locale))
      .sort((one, other) => Number(tag(other) === locale) - Number(tag(one) === locale)),

  /** Of every voice, as the device writes it. */
  languages: (): string[] =>
    speaker()
      .voices()
      .map(({ lang }) => lang),

  load: () => Promise.race([speaker().load(), clock.wait(START_MS)]),

  /** Starts at once, so that a browser sees the tap behind it. Answers whether the text was spoken to its end. */
  speak(manner: Manner, locale: string, voiceURI?: string): Promise<boolean> {
    speech.stop();
    const voices = speech.voices(locale);
    const chosen = voices.find((voice) => voice.voiceURI === voiceURI);
    const stopped = new Promise<boolean>((resolve) => (cut = () => resolve(false)));
    const spoken = speaker().speak({ ...manner, lang: (chosen ?? voices[0])?.lang ?? locale }, chosen);
    const longest = clock.wait(START_MS + (manner.text.length * CHARACTER_MS) / manner.rate);
    return Promise.race([stopped, Promise.race([spoken, longest]).then(() => true)]);
  },

  stop(): void {
    cut();
    speaker().stop();
  },
};
