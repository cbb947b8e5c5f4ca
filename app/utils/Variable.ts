/*
 * Reads and writes on/off settings through CachedVariable. The two that have a setter fall back to
 * LocalParams while the variable is null or undefined, and the setters write the variable only.
 */
import { CachedVariable } from './CachedVariable';
import { CONST } from './Constants';
import { LocalParams } from './LocalParams';

const { DISPLAY_LEARNING_STACK_OPTIONS, LOCAL_NOTIFICATIONS_ACTIVATED } = CONST.VARIABLE;

/** Settings that are variables now, and that an older version kept on the device. */
export const Variable = {
  // Only a stored false hides the options: with nothing in either place they are shown.
  isDisplayLearningStackOptions: (): boolean =>
    (CachedVariable.get(DISPLAY_LEARNING_STACK_OPTIONS) ?? LocalParams.displayLearningStackOptions()) !== false,
  setLearningStackOptionsDisplayed: (isDisplayed: boolean) => CachedVariable.set(DISPLAY_LEARNING_STACK_OPTIONS, isDisplayed),

  // Here nothing stored means off. A stored false still wins over LocalParams, since ?? passes
  // over null and undefined only.
  isLocalNotificationsActivated: (): boolean =>
    Boolean(CachedVariable.get(LOCAL_NOTIFICATIONS_ACTIVATED) ?? LocalParams.isLocalNotificationActivated()),
  setLocalNotificationsActivated: (isActivated: boolean) => CachedVariable.set(LOCAL_NOTIFICATIONS_ACTIVATED, isActivated),

  areIOSLocalNotificationsDenied: (): boolean => !CachedVariable.get(LOCAL_NOTIFICATIONS_ACTIVATED),
  areIOSRemoteNotificationsDenied: (): boolean => !CachedVariable.get(CONST.REMOTE_PUSH_ENABLED_VARIABLE),
};
