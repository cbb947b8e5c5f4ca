import { SwitchAppUtils } from '../../utils/courses/SwitchAppUtils';

/** Whether the build has that course. */
export const canSwitchTo = (course: string): boolean =>
  SwitchAppUtils.getAvailableAppsInfoWithLabels().some(({ name, isOptGroup }) => !isOptGroup && name.replace(/-lite$/, '') === course);
