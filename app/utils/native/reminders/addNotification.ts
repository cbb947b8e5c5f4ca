import { localNotifications } from '../../../platform/localNotifications';
import { removeHtmlTags } from '../../base/text';
import { CONST } from '../../constants/Constants';
import { Device } from '../../device/Device';
import { Localization } from '../../localization/Localization';
import { DynSTR } from '../../placeholders/DynSTR';
import { Variable } from '../../variables/Variable';
import { permissionToNotify } from './permissionToNotify';

export type Planned = {
  atMs: number;
  /** Without a text nothing is scheduled. */
  text: string | undefined;
  /** For an iPhone's icon. */
  badge: number;
  ignoreDisturbingHours?: boolean;
  /** The course's flag and name, unless given. */
  title?: string;
  /** Where a tap leads; else into the course. */
  payload?: { link: string; target: string };
};

const QUIET_UNTIL_HOUR = 10;
const MOVED_BY_HOURS = 12;

const checkIfDisturbingHours = (date: Date): boolean => date.getHours() < QUIET_UNTIL_HOUR;

/** The one way onto the phone's schedule. Rejects when the phone does not allow it. */
export async function addNotification({ atMs: plannedMs, text, badge, ignoreDisturbingHours, title, payload }: Planned): Promise<void> {
  if (!text || (Device.isIOS && Variable.areIOSNotificationsDenied())) return;
  // The plugin would ask for it by itself.
  if (!(await permissionToNotify.isHeld())) throw new Error('The phone does not allow them.');
  const atMs = ignoreDisturbingHours ? plannedMs : outOfTheNight(new Date(plannedMs));
  const content = { title: title || courseTitle(), text: removeHtmlTags(text), data: dataOf(payload) };
  await localNotifications.schedule([{ id: `${atMs}`, atMs, ...content, badge: Device.isIOS ? badge : undefined }]);
}

const outOfTheNight = (date: Date): number => (checkIfDisturbingHours(date) ? date.setHours(date.getHours() + MOVED_BY_HOURS) : +date);

const courseTitle = () =>
  `${CONST.getUnicodeFlagForLang(Localization.LOCALIZED.LANGUAGE_ORIGINAL)} ${DynSTR.getOriginalLongLanguageNameWithTypeVersion() ?? ''}`;

/** In the form that the handling of a tap reads on this phone. */
function dataOf(payload: Planned['payload']): string {
  const course = Localization.getAppVersion();
  if (!payload) return course;
  return Device.isIOS ? `${payload.link}?evergreen=${payload.target}` : `${payload.link}|${course}`;
}
