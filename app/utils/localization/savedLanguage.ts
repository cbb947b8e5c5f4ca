import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { getAppVersion } from './courseRecord';

/** On an iPhone one app holds all courses, so each keeps its own choice. */
const course = () => (Device.getPlatform() === 'ios' ? getAppVersion() : undefined);

/** The interface language that the learner has chosen on this device. */
export const savedLanguage = {
  get: () => LocalParams.getUserTranslationLang(course()),
  set: (code: string) => LocalParams.setUserTranslationLang(code, course()),
};
