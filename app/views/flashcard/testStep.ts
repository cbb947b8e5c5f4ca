import english from '../../../course/strings/en.json';
import { Cards } from '../../models/Cards';
import { ZORV } from '../../utils/base/ZORV';
import { addProgress } from '../../utils/database/dao/testProgress';
import type { ContentEntry } from '../../utils/database/opening/contentRows';
import { openTestCourse } from '../../utils/database/testCourse';
import { Session } from '../../utils/learning/Session';
import { replaceStrings } from '../../utils/localization/STR';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { AppView } from '../shell/AppView';
import type { StudyMode } from './Face';
import type { FlashcardView } from './FlashcardView';

/** For tests: a page that shows the given cards in a step. In a review they are all due. */
export async function openTestStep(View: typeof FlashcardView, mode: StudyMode, cards: ContentEntry[]): Promise<FlashcardView> {
  document.body.innerHTML = `<main id="mainView"><header><div id="defaultHeader"></div></header>
    <div id="content"><section id="flashcard" class="panel" tabindex="-1"></section></div></main><div id="modalContainer" hidden></div>`;
  document.body.className = 'navigation-active';
  replaceStrings(english);
  await openTestCourse({ cards });
  await CachedVariable.loadAll();
  await CachedVariable.set('ZORV.firstEvaluation', false, 'User');
  ZORV.course.open();
  const lesson = new Cards();
  await lesson.fetch('fromCategory', { categoryParentId: '100', min: 0, max: cards.length });
  Session.setCardsToLearn(lesson);
  await addProgress(lesson.models.map(({ id }) => id));
  const view = new View({ mode });
  AppView.listView.clear();
  await AppView.changePage(AppView.show(view));
  return view;
}
