import { openOutside } from '../../platform/openOutside';
import { settings } from '../../platform/settings';
import { ZORV } from '../../utils/base/ZORV';
import { SwitchAppUtils } from '../../utils/courses/SwitchAppUtils';
import { Device } from '../../utils/device/Device';
import { Localization } from '../../utils/localization/Localization';
import { STR } from '../../utils/localization/STR';
import { Analytics } from '../../utils/native/Analytics';
import { getLanguageName } from '../../utils/placeholders/dynstr/languages';
import { upperFirst } from '../../utils/placeholders/dynstr/upperFirst';
import { chooseCourse } from '../shell/courseChoice';
import { DialogBox } from '../shell/DialogBox';
import type { Tap } from './pageTaps';

// Links of a page that lead to the store, the social page or another course.

type LinkTap = Pick<Tap, 'event' | 'element'>;

/** On a computer the link is followed as any other. */
function openInSystemBrowser({ event, element }: LinkTap, query = ''): void {
  const { href } = element as HTMLAnchorElement;
  if (!href || (!Device.isAndroid && !Device.isIOS)) return;
  event.preventDefault();
  openOutside(href + query);
}

export const rateKavatrilo = (tap: Tap): void => openInSystemBrowser(tap, Device.isIOS ? '?action=write-review' : '');

export function facebookPageOpen(tap: LinkTap): void {
  openInSystemBrowser(tap);
  Analytics.trackEvent('marketing', 'fbLike', 'click', 1);
}

/** On iOS one app holds all courses. Elsewhere each is an app of its own, and the link leads to its page in the store. */
export async function openOtherZorvApp(tap: Tap): Promise<void> {
  if (Device.isOnline() && !Device.isIOS) return openInSystemBrowser(tap);
  tap.event.preventDefault();
  if (!Device.isOnline()) return ZORV.trigger('needNetwork');
  if (Localization.LOCALIZED.B2B) return openOutside(settings.allCoursesLink || (tap.element as HTMLAnchorElement).href);
  const [, course] = tap.element.id.split('other_zorv_');
  await (course ? offerCourse(course) : chooseCourse());
}

async function offerCourse(course: string): Promise<void> {
  const values = { APP_NAME: upperFirst(getLanguageName(course)) || course };
  const answer = await DialogBox.show({ message: { key: 'confirmAppSwitch', values }, btnNO: STR.Cancel });
  if (answer === 'ok') await SwitchAppUtils.tryAppSwitch(course);
}
