import { editionsTemplate } from '../../../templates/wizard/editionsTemplate';
import { SwitchAppUtils } from '../../utils/courses/SwitchAppUtils';
import { Localization } from '../../utils/localization/Localization';
import { fillText, STR, type StringKey } from '../../utils/localization/STR';
import { Analytics } from '../../utils/native/Analytics';
import { DynSTR } from '../../utils/placeholders/DynSTR';
import { DialogBox } from '../shell/DialogBox';
import { canSwitchTo } from './canSwitchTo';

/** By objective: the courses that are made for it, and the text that offers them. */
const EDITIONS: Record<string, { courses: string[]; text: StringKey }> = {
  business: { courses: ['en-vorl', 'es-vorl'], text: 'appVorlExistsWarningIOS' },
  exam: { courses: ['en-dravo', 'en-dravi'], text: 'appExamExistsWarningIOS' },
  quemb: { courses: ['en-quemb'], text: 'appQuembExistsWarningIOS' },
};

const noteInterest = () => Analytics.trackEvent('marketing', 'learningObjective', 'clickBuyOtherApps', 1);

/** Offers the build's courses of the learned language that are made for an objective. Answers whether one of them is the active one now. */
export async function offerEdition(objective: string): Promise<boolean> {
  const edition = EDITIONS[objective];
  const courses = edition?.courses.filter((course) => course.startsWith(Localization.LOCALIZED.LANGUAGE_ORIGINAL) && canSwitchTo(course));
  if (!edition || !courses?.[0]) return false;
  let chosen = courses[0];
  const content = editionsTemplate(courses, (course) => {
    chosen = course;
    noteInterest();
  });
  const message = fillText(STR[edition.text], { 0: DynSTR.getLanguageName(chosen) ?? chosen });
  if ((await DialogBox.show({ message, content, btnNO: STR.Cancel })) !== 'ok') return false;
  const before = Localization.getAppVersion();
  noteInterest();
  await SwitchAppUtils.tryAppSwitch(chosen);
  return Localization.getAppVersion() !== before;
}
