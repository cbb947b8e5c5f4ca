import '../../test/phone';
import { expect, it, vi } from 'vitest';
import { Localization } from '../utils/Localization';
import { LocalParams } from '../utils/LocalParams';
import { UpdateUtils } from '../utils/UpdateUtils';
import { ZORV } from '../utils/ZORV';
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
