import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import english from '../../../../course/strings/en.json';
import { Cards } from '../../../models/Cards';
import { CONST } from '../../../utils/constants/Constants';
import { openTestCourse } from '../../../utils/database/testCourse';
import { ImageManager } from '../../../utils/files/ImageManager';
import { replaceStrings } from '../../../utils/localization/STR';
import { CachedVariable } from '../../../utils/variables/CachedVariable';
import { LevelTest } from './LevelTest';
import { LevelTestView } from './LevelTestView';

const lesson = new Cards();

beforeEach(async () => {
  vi.restoreAllMocks();
  document.body.innerHTML = '<section id="wizard"></section>';
  replaceStrings(english);
  await openTestCourse({ cards: [...'000111222'].map((level) => ({ level, image: 'https://pictures.example/cat.jpg' })) });
  await CachedVariable.loadAll();
  await lesson.fetch('fromCategory', { categoryParentId: '100', min: 0, max: 9 });
});

function open(): LevelTestView {
  const view = new LevelTestView({ test: new LevelTest(lesson.models), onBack() {}, onFound() {} }, 'wizard');
  onTestFinished(() => view.close());
  view.prepare();
  return view;
}

it('goes on to the next card with the sound of a page, as a lesson does', async () => {
  const { mock } = vi.spyOn(HTMLMediaElement.prototype, 'play');
  const view = open();
  await view.handleReturnCard();
  await view.handleTrainingAnswer(true);
  expect(mock.contexts).toContainEqual(expect.objectContaining({ src: expect.stringMatching(/pageflipping\.mp3$/) }));
});

it.each([
  [true, 1],
  [false, 0],
])('with pictures switched on: %s, it asks for %i of them', async (isOn, count) => {
  await CachedVariable.set(CONST.IMAGES_ENABLED_VARIABLE, isOn);
  const lookFor = vi.spyOn(ImageManager, 'getCachedLocationAsync');
  open().refresh();
  expect(lookFor).toHaveBeenCalledTimes(count);
});
