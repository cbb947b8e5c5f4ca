import { beforeAll, expect, it } from 'vitest';
import { replaceStrings } from '../../utils/localization/STR';
import { SoundSynthesis } from '../../utils/sound/SoundSynthesis';
import { DialogBox } from './DialogBox';
import { followMissingVoices } from './missingVoice';

beforeAll(() => {
  document.body.innerHTML = '<div id="modalContainer" hidden></div>';
  replaceStrings({ noSynthTranslationLang: 'No {lang} voice' });
  followMissingVoices();
});

it('tells once for each language that its voice is missing, and leaves an open question alone', async () => {
  const question = DialogBox.show({ message: 'Sure?' });
  SoundSynthesis.trigger('voiceMissing', 'es');
  DialogBox.hide();
  expect(await question).toBe('closed');

  const shown = ['es', 'es', 'fr'].map((language) => {
    SoundSynthesis.trigger('voiceMissing', language);
    const isOpen = DialogBox.isOpen();
    DialogBox.hide();
    return isOpen;
  });
  expect(shown).toEqual([true, false, true]);
});
