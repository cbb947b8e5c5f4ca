import type { Page } from 'playwright';
import type { routeConfig } from '../app/routers/routes';

type Pattern = (typeof routeConfig)[number][0];

/** For each route, addresses that open it. A route without one does not compile. */
export const addressesOf: Record<Pattern, [string, ...string[]]> = {
  '': [''],
  index: ['index'],
  dashboard: ['dashboard'],
  'learn/stack': ['learn/stack'],
  'learn/stack/:categoryId': ['learn/stack/200110'],
  'learn/stack/:categoryId/:initiator': ['learn/stack/none/levelChanged'],
  'learn/changelevel': ['learn/changelevel'],
  'learn/steps/:step': ['learn/steps/writing'],
  'learn/steps/:step/:ignoreList': ['learn/steps/recordCompare/3'],
  'learn/:mode': ['learn/recordCompare', 'learn/learnTO', 'learn/writing', 'learn/review'],
  'learn/:mode/:finished': ['learn/review/finished'],
  explore: ['explore'],
  'explore/:level/:categoryParentId': ['explore/2/200610'],
  'explore/:level/:categoryParentId/:indexMin/:indexMax': ['explore/2/toReview_1646625/0/20'],
  search: ['search'],
  dialog: ['dialog'],
  'dialog/:dialogId/:step': ['dialog/dialog_190101/audioTST'],
  'dialog/:dialogId/steps/:step': ['dialog/dialog_190101/steps/audio'],
  config: ['config'],
  'config/:update': ['config/update'],
  settings: ['settings'],
  'page/:pageId': ['page/1900101'],
  'card/new/:category': ['card/new/userCat_800'],
  'card/new/:category/:word': ['card/new/userCat_800/hola'],
  'card/:cardId': ['card/17076'],
  'card/:cardId/:mode/:category': ['card/17076/createAnother/userCat_800'],
  'card/:cardId/:mode': ['card/17076/edit'],
  'userCategory/new/:parentCategoryId': ['userCategory/new/userCat_800'],
  'userCategory/edit/:categoryId': ['userCategory/edit/userCat_800'],
  learningObjective: ['learningObjective'],
  'leaderBoardDetail/:metric': ['leaderBoardDetail/nb-cards-known-total'],
  leaderBoards: ['leaderBoards'],
  selectUserName: ['selectUserName'],
  progress: ['progress'],
  road: ['road'],
  'road/play/:time': ['road/play/1'],
  statistic: ['statistic'],
  'statistic/graphProgress': ['statistic/graphProgress'],
  'statistic/:mode': ['statistic/byLevel'],
  zorvOnline: ['zorvOnline'],
  'video-tutorial': ['video-tutorial'],
  'accountSetup/:typeStr': ['accountSetup/new'],
  'accountSetup/:typeStr/:canSkip': ['accountSetup/link/true'],
  'accountSetup/:typeStr/:canSkip/:email': ['accountSetup/link/true/ana@example.org'],
  'dynpage/*urlToLoad': ['dynpage/gone.html'],
  'startwizard/after/:step(/:end/:url)': ['startwizard/after/0'],
  'startwizard/after/:step/:option': ['startwizard/after/34/skip'],
  'startwizard/page/:pageId': ['startwizard/page/1638830'],
  'flashcards/advanced': ['flashcards/advanced'],
  zorvweb: ['zorvweb'],
  zorvchatai: ['zorvchatai'],
  // The last, since it cannot be left.
  liveContent: ['liveContent'],
};

const AT_REST = '.panel.active:not(.animation-active)';

const goTo = (page: Page, address: string) => page.evaluate(`location.hash = ${JSON.stringify(address)}`);

/** Some screens ask before they are left. */
async function leaveForDashboard(page: Page): Promise<void> {
  await goTo(page, 'dashboard');
  await page.waitForFunction((dashboard) => {
    const question = document.querySelector('#modalContainer:not([hidden])');
    question?.querySelector<HTMLElement>('.dialog-buttons button:last-of-type')?.click();
    return !question && document.querySelector(dashboard);
  }, `#dashboard${AT_REST}`);
}

/** Loaded, drawn and no longer fading in. The live page waits for a site that is not there. */
function isAtRest(): boolean {
  const isPassing = ({ playState, timeline, effect }: Animation) =>
    playState === 'running' && timeline === document.timeline && effect?.getTiming().iterations !== Infinity;
  const isOfQuestion = (one: Animation) => isPassing(one) && (one.effect as KeyframeEffect).target?.closest('#modalContainer');
  // The screen behind a question goes no further without the answer.
  if (document.querySelector('#modalContainer:not([hidden])')) return !document.getAnimations().some(isOfQuestion);
  const screen = document.querySelector('.panel.active');
  const isLoading = screen?.querySelector('.message-hero .is-busy') && location.hash !== '#liveContent';
  return !!screen?.childElementCount && !isLoading && !document.getAnimations().some(isPassing);
}

/** By way of the dashboard, so that the screen before cannot pass for this one where the two share a panel. */
export async function openScreen(page: Page, address: string): Promise<void> {
  await leaveForDashboard(page);
  if (address !== 'dashboard') {
    await goTo(page, address);
    await page.locator(`${AT_REST}:not(#dashboard)`).waitFor();
  }
  await page.waitForFunction(isAtRest);
}

/** Without one, the addresses of the learning steps lead back to the stack. */
export async function beginSession(page: Page): Promise<void> {
  await openScreen(page, 'learn/stack');
  await page.locator('#learningStack .btn-main').click();
  await page.locator(`#learn${AT_REST}`).waitFor();
}
