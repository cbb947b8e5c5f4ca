import { Util } from '../../../utils/base/Util';
import { Localization } from '../../../utils/localization/Localization';
import { fillText, STR } from '../../../utils/localization/STR';
import { DynSTR } from '../../../utils/placeholders/DynSTR';
import { Tutorial } from '../../../utils/social/Tutorial';
import type { LevelTestScreen } from './LevelTestView';

const WRITING_QUESTION = '.is-current .front:has(.writing-keyboard) .card.question';
const WRITING_KEYS = '.is-current .front .writing-keyboard';
/** What a bubble needs above the question, in pixels. On a short screen it lies over the question, which it repeats, and leaves the keys and the button free. */
const ROOM_ABOVE = 150;

/** Each tip comes once while the app runs, and again after its next start. */
const given = new Set<string>();

/** Tells a newcomer what to do with the side of the card that is up. */
export function offerGuidance({ el, side, currentCard, currentFace }: LevelTestScreen): void {
  const give = (id: string, selector: string, text: string, word = currentCard!.attributes.translation) => {
    const target = el.querySelector(selector);
    if (!target || given.has(id)) return false;
    given.add(id);
    const content = fillText(text, { word: Util.removeHtmlTags(word ?? ''), lang: DynSTR.get_originalLngName() ?? '' });
    Tutorial.addTooltip(id, { target, content, alwaysShow: true }, id);
    Tutorial.displayTooltip(id);
    return true;
  };
  if (side === 'back' && currentFace?.writing) give('backGuidanceWriting', '.training', STR.tooltipLevelTestWritingBackGuide);
  const hasRoomAbove = (el.querySelector(WRITING_QUESTION)?.getBoundingClientRect().top ?? 0) >= ROOM_ABOVE;
  const writingTarget = hasRoomAbove ? WRITING_QUESTION : WRITING_KEYS;
  if (side !== 'front' || give('frontGuidanceWriting', writingTarget, STR.tooltipLevelTestWritingFrontGuide)) return;
  if (Localization.isMonoLingual())
    give('frontGuidance', '.btn-returncard', STR.tooltipLevelTestFrontGuideMono, currentCard!.attributes.original);
  else give('frontGuidance', '.btn-returncard', STR.tooltipLevelTestFrontGuide);
}
