import '../../test/phone';
import { expect, it, vi } from 'vitest';
import { ZORV } from '../utils/base/ZORV';
import { UpdateUtils } from '../utils/courses/UpdateUtils';
import { LocalParams } from '../utils/device/LocalParams';
import { Localization } from '../utils/localization/Localization';
import { checkForContentUpdates } from './contentUpdates';

it('without new content an iPhone checks the sounds of its last course only, and once a minute at most', async () => {
  window.phone.become('ios');
  Object.assign(Localization.LOCALIZED, { LANGUAGE_ORIGINAL: 'es' });
  const soundCheck = vi.spyOn(UpdateUtils, 'checkIfNeedToUpdateSoundVersion');
  const done = vi.fn();
  ZORV.on('UPDATE_CHECK_DONE', done);

  LocalParams.setUserCurrentLeaningLang('de');
  await checkForContentUpdates();
  expect(soundCheck).not.toHaveBeenCalled();

  LocalParams.setUserCurrentLeaningLang('es');
  await checkForContentUpdates();
  await checkForContentUpdates();
  expect(soundCheck).toHaveBeenCalledOnce();
  expect(done).toHaveBeenCalledTimes(3);
  localStorage.clear();
});
