import { expect, it } from 'vitest';
import { findRoute, getPanelForUrl } from './routes';

it.each([
  ['', 'index', 'index', [undefined]],
  ['#/index', 'index', 'index', [undefined]],
  ['learn/stack', 'learningstack', 'learningStack', [undefined]],
  ['learn/stack/learnpage/815249', 'learningstack', 'learningStack', ['learnpage', '815249', undefined]],
  ['learn/steps/writing', 'learn', 'learn', ['writing', undefined]],
  ['learn/steps/writing/1:3', 'learnStepsWithIgnoreList', 'learn', ['writing', '1:3', undefined]],
  ['learn/review', 'flashcard', 'learn', ['review', undefined]],
  ['learn/writing/1:3', 'flashcard', 'learn', ['writing', '1:3', undefined]],
  ['learn/evaluation/finished', 'learn', 'learn', ['evaluation', 'finished', undefined]],
  ['explore/3/userCat_800', 'explore', 'explore3', ['3', 'userCat_800', undefined]],
  ['explore/0/1', 'explore', 'explore', ['0', '1', undefined]],
  ['explore/12/1', 'explore', 'explore6', ['12', '1', undefined]],
  ['card/new/200', 'newCard', 'card', ['200', undefined]],
  ['card/new/200/caf%C3%A9%20%25', 'newCard', 'card', ['200', 'café %', undefined]],
  ['card/10001', 'card', 'card', ['10001', undefined]],
  ['statistic/graphProgress', 'statGraph', 'statDetail', [undefined]],
  ['statistic/nbCardKnown', 'statDetail', 'statDetail', ['nbCardKnown', undefined]],
  ['startwizard/after/0', 'startwizard', undefined, ['0', undefined, undefined, undefined]],
  ['startwizard/after/26/31/index', 'startwizard', undefined, ['26', '31', 'index', undefined]],
  ['startwizard/after/26/skip', 'startwizardOption', undefined, ['26', 'skip', undefined]],
  ['dynpage/news/2026/may', 'dynPage', 'dynpage', ['news/2026/may', undefined]],
  ['selectUserName?weekly', 'selectUserName', 'set-username', ['weekly']],
])('"%s" opens %s', (address, name, panel, args) => {
  expect(findRoute(address)).toMatchObject({ name, args });
  expect(getPanelForUrl(address)).toBe(panel);
});

it.each(['nowhere', 'learn', 'index/2'])('"%s" is no address of the app', (address) => {
  expect(findRoute(address)).toBeUndefined();
});
