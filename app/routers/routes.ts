import { compileRoute, type RouteArguments } from './compileRoute';

type Panel = string | ((route: string) => string);

/** "#explore/3/200" browses on the third of the panels for categories. */
const explorePanel = (route: string) => `explore${/explore\/(\d)/.exec(route)?.[1] ?? ''}`;

/** Every address of the app, the handler that opens it and the panel that it shows. The first match wins. */
export const routeConfig = [
  ['', 'index', 'index'],
  ['index', 'index', 'index'],
  ['dashboard', 'dashboard', 'dashboard'],
  ['learn/stack', 'learningstack', 'learningStack'],
  ['learn/stack/:categoryId', 'learningstack', 'learningStack'],
  ['learn/stack/:categoryId/:initiator', 'learningstack', 'learningStack'],
  ['learn/changelevel', 'changelevel', 'changeLevel'],
  ['learn/steps/:step', 'learn', 'learn'],
  ['learn/steps/:step/:ignoreList', 'learnStepsWithIgnoreList', 'learn'],
  ['learn/:mode', 'flashcard', 'learn'],
  ['learn/:mode/:finished', 'learn', 'learn'],
  ['explore', 'explore', explorePanel],
  ['explore/:level/:categoryParentId', 'explore', explorePanel],
  ['explore/:level/:categoryParentId/:indexMin/:indexMax', 'explore', explorePanel],
  ['search', 'search', 'search'],
  ['dialog', 'dialogList', 'dialogList'],
  ['dialog/:dialogId/:step', 'dialog', 'dialog'],
  ['dialog/:dialogId/steps/:step', 'dialogSteps', 'dialogSteps'],
  ['config', 'config', 'config'],
  ['config/:update', 'config', 'config'],
  ['settings', 'adminSettings', 'settings'],
  ['page/:pageId', 'page', 'page'],
  ['card/new/:category', 'newCard', 'card'],
  ['card/new/:category/:word', 'newCard', 'card'],
  ['card/:cardId', 'card', 'card'],
  ['card/:cardId/:mode/:category', 'card', 'card'],
  ['card/:cardId/:mode', 'card', 'card'],
  ['userCategory/new/:parentCategoryId', 'newCategory', 'userCategory'],
  ['userCategory/edit/:categoryId', 'editCategory', 'userCategory'],
  ['learningObjective', 'learningObjective', 'learning-objective'],
  ['leaderBoardDetail/:metric', 'leaderBoardDetail', 'leaderboard-detail'],
  ['leaderBoards', 'leaderboardsList', 'leaderboards-list'],
  ['selectUserName', 'selectUserName', 'set-username'],
  ['progress', 'progress', 'progress'],
  ['road', 'road', 'road'],
  ['road/play/:time', 'roadPlay', 'road'],
  ['statistic', 'statList', 'statistic'],
  ['statistic/graphProgress', 'statGraph', 'statDetail'],
  ['statistic/:mode', 'statDetail', 'statDetail'],
  ['zorvOnline', 'zorvOnline', 'zorvOnline'],
  ['video-tutorial', 'videotutorial', 'videoTutorial'],
  ['accountSetup/:typeStr', 'accountSetup', 'accountSetup'],
  ['accountSetup/:typeStr/:canSkip', 'accountSetup', 'accountSetup'],
  ['accountSetup/:typeStr/:canSkip/:email', 'accountSetup', 'accountSetup'],
  ['dynpage/*urlToLoad', 'dynPage', 'dynpage'],
  ['liveContent', 'liveContent', 'page'],
  ['startwizard/after/:step(/:end/:url)', 'startwizard', undefined],
  ['startwizard/after/:step/:option', 'startwizardOption', undefined],
  ['startwizard/page/:pageId', 'startWizardPage', undefined],
  ['flashcards/advanced', 'advancedFlashCards', 'advanced-flashcards'],
  ['zorvweb', 'openZorvweb', 'zorvweb'],
  ['zorvchatai', 'openVivovudi', 'zorvchatai'],
] as const satisfies [pattern: string, handler: string, panel: Panel | undefined][];

export type HandlerName = (typeof routeConfig)[number][1];
export type Route = { pattern: string; name: HandlerName; args: RouteArguments };

const compiled = routeConfig.map(([pattern, name, panel]) => ({
  pattern,
  name,
  panel: panel as Panel | undefined,
  match: compileRoute(pattern),
}));

/** "#/index", "#index" and "index" are the same address. */
export const routeText = (address: string) => address.replace(/^#?\/?/, '');

export function findRoute(address: string): Route | undefined {
  const text = routeText(address);
  for (const { pattern, name, match } of compiled) {
    const args = match(text);
    if (args) return { pattern, name, args };
  }
  return undefined;
}

/** Id of the panel that an address shows, known before any view exists. */
export function getPanelForUrl(address: string): string | undefined {
  const text = routeText(address);
  const panel = compiled.find(({ match }) => match(text))?.panel;
  return typeof panel === 'function' ? panel(text) : panel;
}

export const isHome = (address: string): boolean => findRoute(address)?.name === 'index';

/** The screens that end a session. Their way back leads home, not into the session. */
export const isEndOfSession = (route?: string): boolean => route === 'learn/evaluation/finished' || route === 'learn/review/finished';
