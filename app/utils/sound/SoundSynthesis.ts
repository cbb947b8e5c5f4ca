import { Emitter } from '../../platform/Emitter';
import { speech, type Voice } from '../../platform/speech';
import { Logger } from '../base/Logger';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';
import { CachedVariable } from '../variables/CachedVariable';
import { cleanTextForTTS } from './cleanTextForTTS';

type SpeechEvents = {
  /** Code of a language that should have been spoken, while the device has no voice for it. */
  voiceMissing: string;
  /** Another course is active. */
  UpdateAppSettings: void;
  /** The browser speaks nothing before the learner has touched the page. The text then counts as over. */
  speechRefused: void;
  'hands-free-started': void;
  'hands-free-paused': void;
};

const learned = () => Localization.LOCALIZED.LANGUAGE_ORIGINAL;
const localeOf = (language: string) => CONST.getCodeLangSynthesis(language) ?? language;
const voiceKey = (language: string) => (language === learned() ? CONST.getOriginalTTSVoiceKey : CONST.getTTSVoiceKey)(localeOf(language));
const storedRate = () => Number(CachedVariable.get(CONST.SPEECH_SPEED_VARIABLE));

/** Speaks texts. Languages are given by the courses' own codes; without one, it is the learned language. */
class SpokenText extends Emitter<SpeechEvents> {
  /** Counts what was asked, as a text may have to wait for the voices. */
  #turn = 0;

  /** Finds out whether the language can be spoken. Once that is known, texts are spoken at once, as browsers want it inside a tap. */
  async init(language = learned()): Promise<boolean> {
    await speech.load().catch((error) => Logger.warn(`The voices of the device are not known: ${error}`));
    this.#recordVoices();
    const isAvailable = this.isAvailableFor(language);
    if (isAvailable && language === learned()) document.body.classList.add('soundsynthesis-available');
    return isAvailable;
  }

  isAvailableFor = (language: string): boolean => this.getVoicesList(language).length > 0;

  /** Answers whether the text was spoken to its end. One that cannot be spoken is over at once: nobody waits for ever. */
  async play(text: string, { language = learned(), isMuted = false } = {}): Promise<boolean> {
    const turn = ++this.#turn;
    const canSpeak = isMuted || this.isAvailableFor(language) || (await this.init(language));
    if (turn !== this.#turn) return false;
    if (canSpeak) return this.#speak(text, language, isMuted ? 0 : 1);
    this.trigger('voiceMissing', language);
    return true;
  }

  stop(): void {
    this.#turn++;
    speech.stop();
  }

  /** From 1 to 10, as the settings show it. */
  getCurrentSpeechRate = (): number => (storedRate() || 1) * 10;

  /** From 0.1 to 1: a tenth of what the settings show. */
  adjustSpeechRate = (rate: number): Promise<void> => CachedVariable.set(CONST.SPEECH_SPEED_VARIABLE, Math.min(rate, 1));

  /** Empty as well when the course does not want speech. */
  getVoicesList = (language: string): Voice[] => (Localization.LOCALIZED.SOUND_SYNTHESIS ? speech.voices(localeOf(language)) : []);

  getPreferedVoice(language: string): string | undefined {
    const key = voiceKey(language);
    return (CachedVariable.get(key) ?? LocalParams.getParam(key))?.toString();
  }

  async setPreferedVoice(voiceURI: string, language: string): Promise<void> {
    const key = voiceKey(language);
    LocalParams.setParam(key, voiceURI);
    await CachedVariable.set(key, voiceURI);
  }

  /** The app never reads it: it tells the support which languages a learner's device can speak. */
  #recordVoices(): void {
    const languages = speech.languages().join();
    if (!languages || !Device.generatedUuid) return;
    CachedVariable.set(CONST.VARIABLE.VOICES + Device.generatedUuid, languages).catch((error) =>
      Logger.warn(`The voices were not noted: ${error}`),
    );
  }

  async #speak(html: string, language: string, volume: number): Promise<boolean> {
    const text = cleanTextForTTS(html);
    if (!text) return true;
    // Browsers on Android speak too fast for a learner.
    const rate = Device.isAndroidChrome() ? 0.8 : storedRate() || 1;
    try {
      return await speech.speak({ text, rate, volume }, localeOf(language), this.getPreferedVoice(language));
    } catch (error) {
      Logger.warn(`A text was not spoken: ${error}`);
      if ((error as Error).message === 'not-allowed') this.trigger('speechRefused');
      return true;
    }
  }
}

export const SoundSynthesis = new SpokenText();

SoundSynthesis.on('UpdateAppSettings', () => {
  SoundSynthesis.stop();
  document.body.classList.remove('soundsynthesis-available');
  void SoundSynthesis.init();
});
