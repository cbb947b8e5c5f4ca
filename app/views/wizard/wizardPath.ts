import type { Content } from '../../models/Content';
import { CONST } from '../../utils/constants/Constants';
import { Device } from '../../utils/device/Device';
import { LocalParams } from '../../utils/device/LocalParams';
import { Localization } from '../../utils/localization/Localization';
import { DynSTR } from '../../utils/placeholders/DynSTR';
import { offersCourseChoice } from '../shell/courseChoice';

// Which page follows which. A route names the level after which the next page is looked for.

const STEPS = CONST.WIZARD_STEPS;

/** With `end` and `url`, only a piece of the wizard shows: the pages below that level, and then that route. */
export type Range = { step?: number; end?: number; url?: string };

export const routeAfter = (level: number, { end, url }: Range = {}): string => `startwizard/after/${level}${end ? `/${end}/${url}` : ''}`;

/** A page tagged "only-if:online" shows only while "online" is among these. */
export function activeConditions(): string[] {
  const conditions = {
    'active-account': Device.isWebPlatform && (!Localization.LOCALIZED.B2B || !!DynSTR.get_UserEmail()),
    online: Device.isOnline(),
    // On an iPhone that page offers the courses too, also from a course with one language.
    'choose-language': !Localization.isLanguageFixed() || (Device.isNativeShell && offersCourseChoice()),
  };
  return Object.entries(conditions).flatMap(([name, isActive]) => (isActive ? name : []));
}

/** The level after which Next goes on. Undefined where the wizard ends. */
export function nextLevel(page: Content): number | undefined {
  const jump = page.getTagList().find((tag) => tag.startsWith('jumpto:'));
  const target = jump?.split(':')[1] ?? page.attributes.level;
  if (page.attributes.isLastItem || target === 'end') return undefined;
  return Device.isIOS ? onIOS(Number(target)) : Number(target);
}

function onIOS(level: number): number {
  if (level === STEPS.WIZARD_STEP_WATCH_TUTORIAL && !Device.isOnline()) return STEPS.WIZARD_STEP_IOS_NOTIFICATIONS_LEVEL;
  const hasOneLanguagePage = Number.parseFloat(Localization.LOCALIZED.VERSION) >= CONST.ZORV_IOS_APPS_MERGE_HISTORICAL_VERSION;
  return level === STEPS.WIZARD_STEP_CHOOSE_LEARNING_LANGUAGE && hasOneLanguagePage ? STEPS.WIZARD_STEP_CHOOSE_UI_LANGUAGE : level;
}

/** The screen from which a piece of the wizard was entered. */
export function memorizedScreen(): string | undefined {
  const route = LocalParams.getParam(CONST.PARAM_PREVIOUS_MEMORIZED_SCREEN);
  return typeof route === 'string' && route.length > 2 ? route : undefined;
}

/** Who has only come for a new level returns to where they came from, also when a link has led them out of their piece. */
export function screenAfterRetake(step?: number): string | undefined {
  const screen = memorizedScreen();
  const isLevelList = step === STEPS.WIZARD_STEP_CHOOSE_LEVEL;
  if (screen === 'config') return isLevelList ? screen : undefined;
  return screen === 'index' && Device.isIOS && (isLevelList || step === STEPS.WIZARD_STEP_AFTER_TEST_LEVEL) ? screen : undefined;
}
