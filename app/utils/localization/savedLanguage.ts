import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { getAppVersion } from './courseRecord';

/** On an iPhone one app holds all courses, so each keeps its own choice. So it does on any device that has switched. */
const course = () => (Device.getPlatform() === 'ios' || LocalParams.getParam(CONST.SWITCH_APPS.PREVIOUS_APP) ? getAppVersion() : undefined);

/** The interface language that the learner has chosen on this device. */
export const savedLanguage = {
  get: () => LocalParams.getUserTranslationLang(course()),
  set: (code: string) => LocalParams.setUserTranslationLang(code, course()),
};
