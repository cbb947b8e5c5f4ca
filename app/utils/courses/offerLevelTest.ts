import { cleanHtml } from '../../platform/cleanHtml';
import { clock } from '../../platform/clock';
import { ZORV } from '../base/ZORV';
import { CONST } from '../constants/Constants';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';
import { DynSTR } from '../placeholders/DynSTR';

const AFTER_MS = 2000;
const FADE_MS = 1000;
const LEVEL_TEST = 'startwizard/after/26/31/index';

/** In a course with a level test, home's welcome to a beginner turns into an invitation to it. */
export async function offerLevelTest(): Promise<void> {
  if (!Localization.hasLevelTest()) return;
  const textHtml = cleanHtml(STR.tooltipSwitchAppTakeTest.replace('{LANG}', () => DynSTR.getOriginalLongLanguageName() ?? ''));
  await clock.wait(AFTER_MS);
  await Promise.all([...document.querySelectorAll('.replace_me_app_switch')].map((place) => fadeTo(place, textHtml)));
}

async function fadeTo(place: Element, textHtml: string): Promise<void> {
  await place.animate({ opacity: [1, 0] }, FADE_MS).finished;
  place.innerHTML = textHtml;
  place.querySelector('.retake_test_level')?.addEventListener('click', openLevelTest);
  place.animate({ opacity: [0, 1] }, FADE_MS);
}

function openLevelTest(tap: Event): void {
  tap.preventDefault();
  LocalParams.setParam(CONST.PARAM_PREVIOUS_MEMORIZED_SCREEN, 'index');
  ZORV.trigger('gotoURL', LEVEL_TEST);
}
