import { missingVoiceTemplate } from '../../../templates/shell/missingVoiceTemplate';
import { SoundSynthesis } from '../../utils/sound/SoundSynthesis';
import { DialogBox } from './DialogBox';

const told = new Set<string>();

/** Tells the learner why nothing is heard: once for each language, not after each card, and never in place of a question. */
export function followMissingVoices(): void {
  SoundSynthesis.on('voiceMissing', (language) => {
    if (told.has(language) || DialogBox.isOpen()) return;
    told.add(language);
    void DialogBox.show({ message: missingVoiceTemplate(language) });
  });
}
