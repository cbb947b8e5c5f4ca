import { expect, it } from 'vitest';
import { CachedVariable } from './CachedVariable';
import { Variable } from './Variable';

it.each([
  // kept on the device by an older version, variable → learning stack options shown, notifications on
  [null, undefined, [true, false]],
  ['false', undefined, [false, false]],
  ['true', undefined, [true, true]],
  ['true', false, [false, false]],
  ['false', true, [true, true]],
])('with %j on the device and the variable %j', (kept, variable, expected) => {
  localStorage.clear();
  CachedVariable.clearAllAndReset();
  for (const key of ['ZORV.learningstack.displayOptions', 'ZORV.PUSH.activated']) if (kept) localStorage.setItem(key, kept);
  for (const name of ['displayLearningStackOptions', 'isLocalNotificationsActivated'])
    if (variable !== undefined) CachedVariable.clearCacheAndSetForName(name, variable);
  expect([Variable.isDisplayLearningStackOptions(), Variable.isLocalNotificationsActivated()]).toEqual(expected);
});
