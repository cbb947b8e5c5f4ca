import { expect, it, onTestFinished } from 'vitest';
import { Localization } from '../../utils/localization/Localization';
import { rankingPath, readRanking } from './ranking';

it('puts three on the podium, with names that fit there, and the others below with theirs whole', () => {
  const names = ['a'.repeat(22), '🐢'.repeat(23), 'Cy', 'd'.repeat(30)];
  const { podiumList, userList } = readRanking(
    names.map((name, index) => ({ name, cards: 3 - index })),
    'cards',
  );
  expect(podiumList.map(({ name }) => name)).toEqual([names[0], `${'🐢'.repeat(20)} ...`, 'Cy']);
  expect(userList).toMatchObject([{ place: 4, name: names[3], value: '0' }]);
});

it.each([
  ['fox.png', 'fox.png'],
  [undefined, 'default-avatar.png'],
  ['../account/x.png', 'default-avatar.png'],
  ['..', 'default-avatar.png'],
  ['a%2f..%2fb', 'default-avatar.png'],
])('shows the avatar %s as %s', (avatar, file) => {
  expect(readRanking([{ name: 'Ana', avatar }], 'cards').podiumList[0]!.avatar).toBe(file);
});

it('writes a fraction with the decimal sign of the interface language', () => {
  Localization.translationLoaded = 'fr';
  onTestFinished(() => {
    Localization.translationLoaded = undefined;
  });
  expect(readRanking([{ name: 'Ana', pace: 4.3 }], 'pace').podiumList[0]!.value).toBe('4,3');
});

it('asks for a metric as one segment of the path', () => {
  expect(rankingPath('es', '../x?y')).toBe('leaderboard/es/..%2Fx%3Fy/10');
});
