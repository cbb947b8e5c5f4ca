import { afterEach, beforeEach, expect, it } from 'vitest';
import strings from '../../../course/strings/en.json';
import { UI } from '../../utils/base/UI';
import { UpdateUtils } from '../../utils/courses/UpdateUtils';
import { Session } from '../../utils/learning/Session';
import { Localization } from '../../utils/localization/Localization';
import { replaceStrings } from '../../utils/localization/STR';
import { askInTurn } from './askInTurn';
import { DialogBox } from './DialogBox';

const layer = () => document.querySelector<HTMLElement>('#modalContainer')!;
const shown = () => (DialogBox.isOpen() ? layer().textContent : '');
const learn = (course: string) => Object.assign(Localization.LOCALIZED, { LANGUAGE_ORIGINAL: course });

beforeEach(() => {
  document.body.innerHTML = '<div id="modalContainer" hidden></div>';
  replaceStrings(strings);
  learn('es');
  UI.ask = askInTurn;
});
afterEach(DialogBox.hide);

it('newer content is offered once, after the open question, through a way back and after whatever takes its place', async () => {
  void DialogBox.show({ message: 'Leave?', btnNO: 'No' });
  const offer = UpdateUtils.requestAuthorizationForUpdate();
  expect(await UpdateUtils.requestAuthorizationForUpdate()).toBe(false);
  expect(shown()).toContain('Leave?');

  DialogBox.withdrawQuestion();
  await expect.poll(shown).toContain('New content');
  DialogBox.withdrawQuestion();
  expect(shown()).toContain('New content');
  void DialogBox.show({ message: 'Saved' });
  DialogBox.hide();
  await expect.poll(shown).toContain('New content');
  layer().querySelector<HTMLElement>('.btn-ok')!.click();
  expect(await offer).toBe(true);
});

it('a question that waits is dropped with its course, and only those that the switch needs come before that', async () => {
  void DialogBox.show({ message: 'Go to French?' });
  const offer = askInTurn({ message: 'Update?' });
  const needed = askInTurn({ message: 'Sync first?' }, { isAwaited: true });
  Session.isLeavingCourse = true;
  DialogBox.hide();
  await expect.poll(shown).toContain('Sync first?');
  DialogBox.hide();
  expect(await needed).toBe('closed');
  learn('fr');
  Session.isLeavingCourse = false;
  expect(await offer).toBeUndefined();
  expect(shown()).toBe('');
});
