import { compileRoute, type RouteArguments } from './compileRoute';

type Panel = string | ((route: string) => string);

/** "#explore/3/200" browses on the third of the six panels for categories. Deeper levels share the last; any other has that of the root. */
export const panelOfLevel = (level = ''): string => (/^[1-9]\d*$/.test(level) ? `explore${Math.min(Number(level), 6)}` : 'explore');
const explorePanel = (route: string) => panelOfLevel(route.split('/')[1]);

/** Every address of the app, its family of screens, the handler that opens it and the panel that it shows. The first match wins. */
export const routeConfig = [
  ['', 'home', 'index', 'index'],
  ['index', 'home', 'index', 'index'],
  ['dashboard', 'progress', 'dashboard', 'dashboard'],
  ['learn/stack', 'learn', 'learningstack', 'learningStack'],
  ['learn/stack/:categoryId', 'learn', 'learningstack', 'learningStack'],
  ['learn/stack/:categoryId/:initiator', 'learn', 'learningstack', 'learningStack'],
  ['learn/changelevel', 'learn', 'changelevel', 'changeLevel'],
  ['learn/steps/:step', 'learn', 'learn', 'learn'],
  ['learn/steps/:step/:ignoreList', 'learn', 'learnStepsWithIgnoreList', 'learn'],
  ['learn/:mode', 'flashcard', 'flashcard', 'learn'],
  ['learn/:mode/:finished', 'learn', 'learn', 'learn'],
  ['explore', 'explore', 'explore', explorePanel],
  ['explore/:level/:categoryParentId', 'explore', 'explore', explorePanel],
  ['explore/:level/:categoryParentId/:indexMin/:indexMax', 'explore', 'explore', explorePanel],
  ['search', 'explore', 'search', 'search'],
  ['dialog', 'dialog', 'dialogList', 'dialogList'],
  ['dialog/:dialogId/:step', 'dialog', 'dialog', 'dialog'],
  ['dialog/:dialogId/steps/:step', 'dialog', 'dialogSteps', 'dialogSteps'],
  ['config', 'settings', 'config', 'config'],
  ['config/:update', 'settings', 'config', 'config'],
  ['settings', 'settings', 'adminSettings', 'settings'],
  ['page/:pageId', 'page', 'page', 'page'],
  ['card/new/:category', 'card', 'newCard', 'card'],
  ['card/new/:category/:word', 'card', 'newCard', 'card'],
  ['card/:cardId', 'card', 'card', 'card'],
  ['card/:cardId/:mode/:category', 'card', 'card', 'card'],
  ['card/:cardId/:mode', 'card', 'card', 'card'],
  ['userCategory/new/:parentCategoryId', 'card', 'newCategory', 'userCategory'],
  ['userCategory/edit/:categoryId', 'card', 'editCategory', 'userCategory'],
  ['learningObjective', 'wizard', 'learningObjective', 'learning-objective'],
  ['leaderBoardDetail/:metric', 'social', 'leaderBoardDetail', 'leaderboard-detail'],
  ['leaderBoards', 'social', 'leaderboardsList', 'leaderboards-list'],
  ['selectUserName', 'social', 'selectUserName', 'set-username'],
  ['progress', 'progress', 'progress', 'progress'],
  ['road', 'road', 'road', 'road'],
  ['road/play/:time', 'road', 'roadPlay', 'road'],
  ['statistic', 'progress', 'statList', 'statistic'],
  ['statistic/graphProgress', 'progress', 'statGraph', 'statDetail'],
  ['statistic/:mode', 'progress', 'statDetail', 'statDetail'],
  ['zorvOnline', 'companions', 'zorvOnline', 'zorvOnline'],
  ['video-tutorial', 'companions', 'videotutorial', 'videoTutorial'],
  ['accountSetup/:typeStr', 'account', 'accountSetup', 'accountSetup'],
  ['accountSetup/:typeStr/:canSkip', 'account', 'accountSetup', 'accountSetup'],
  ['accountSetup/:typeStr/:canSkip/:email', 'account', 'accountSetup', 'accountSetup'],
  ['dynpage/*urlToLoad', 'page', 'dynPage', 'dynpage'],
  ['liveContent', 'page', 'liveContent', 'page'],
  ['startwizard/after/:step(/:end/:url)', 'wizard', 'startwizard', undefined],
  ['startwizard/after/:step/:option', 'wizard', 'startwizardOption', undefined],
  ['startwizard/page/:pageId', 'wizard', 'startWizardPage', undefined],
  ['flashcards/advanced', 'card', 'advancedFlashCards', 'advanced-flashcards'],
  ['zorvweb', 'companions', 'openZorvweb', 'zorvweb'],
  ['zorvchatai', 'companions', 'openVivovudi', 'zorvchatai'],
] as const satisfies [pattern: string, family: string, handler: string, panel: Panel | undefined][];

export type Family = (typeof routeConfig)[number][1];
export type HandlerName<Of extends Family = Family> = Extract<(typeof routeConfig)[number], { 1: Of }>[2];
export type Route = { pattern: string; family: Family; name: HandlerName; args: RouteArguments };

const compiled = routeConfig.map(([pattern, family, name, panel]) => ({
  pattern,
  family,
  name,
  panel: panel as Panel | undefined,
  match: compileRoute(pattern),
}));

/** "#/index", "#index" and "index" are the same address. */
export const routeText = (address: string) => address.replace(/^#?\/?/, '');

/** "none", "3" or "1:3" */
const isIgnoreList = (text = ''): boolean => /^(none|\d+|.*:.*)$/.test(text);

export function findRoute(address: string): Route | undefined {
  const text = routeText(address);
  for (const { pattern, family, name, match } of compiled) {
    const args = match(text);
    if (!args) continue;
    // "learn/writing/3" is the step itself, "learn/evaluation/finished" the end of the session.
    if (name === 'learn' && isIgnoreList(args[1])) return { pattern, family: 'flashcard', name: 'flashcard', args };
    return { pattern, family, name, args };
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
