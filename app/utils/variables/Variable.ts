import { CONST } from '../constants/Constants';
import { LocalParams } from '../device/LocalParams';
import { CachedVariable, type VariableValue } from './CachedVariable';
import type { Scope } from './VariableScope';

const { DISPLAY_LEARNING_STACK_OPTIONS, LOCAL_NOTIFICATIONS_ACTIVATED } = CONST.VARIABLE;

/** Variables by name, and the settings among them that an older version kept on the device. */
export const Variable = {
  getValue: (name: string) => CachedVariable.get(name),
  setValue: (name: string, value: VariableValue, scope?: Scope) => CachedVariable.set(name, value, scope),
  removeValue: (name: string, scope?: Scope) => CachedVariable.remove(name, scope),

  isDisplayLearningStackOptions: (): boolean =>
    (CachedVariable.get(DISPLAY_LEARNING_STACK_OPTIONS) ?? LocalParams.displayLearningStackOptions()) !== false,
  setLearningStackOptionsDisplayed: (isDisplayed: boolean) => CachedVariable.set(DISPLAY_LEARNING_STACK_OPTIONS, isDisplayed),

  isLocalNotificationsActivated: (): boolean =>
    Boolean(CachedVariable.get(LOCAL_NOTIFICATIONS_ACTIVATED) ?? LocalParams.isLocalNotificationActivated()),
  setLocalNotificationsActivated: (isActivated: boolean) => CachedVariable.set(LOCAL_NOTIFICATIONS_ACTIVATED, isActivated),

  areIOSLocalNotificationsDenied: (): boolean => !CachedVariable.get(LOCAL_NOTIFICATIONS_ACTIVATED),
  areIOSRemoteNotificationsDenied: (): boolean => !CachedVariable.get(CONST.REMOTE_PUSH_ENABLED_VARIABLE),
  /** Only both together: an edition without remote push still has its reminders. */
  areIOSNotificationsDenied: (): boolean => Variable.areIOSLocalNotificationsDenied() && Variable.areIOSRemoteNotificationsDenied(),
};
