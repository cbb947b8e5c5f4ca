/**
 * Builds the JSON table that leads from each group id to its counterparts in both games. Seven
 * names are fixed, and the others are made from numbers: "5" becomes `learn.5cards`, and "2"
 * becomes `learn.streak.2days`.
 */
const words = (text: string) => text.split(' ');

const names = [
  ...words('cards.known cards.mature best.daily.average cards.reviewed best.learning.streak weekly.cards.learned weekly.cards.reviewed'),
  ...words('5 10 25 40 50 75 100 125 150 175 200 250 500 750 1000 1500 2000 2500 3000').map((cards) => `learn.${cards}cards`),
  ...words('2 3 4 5 6 7 8 9 10 15 20 25 50 75 100').map((days) => `learn.streak.${days}days`),
];

/** The table of the simulated Android phone's two games: "first:cards.known", "second:cards.known", … */
export const playGamesIds = JSON.stringify(
  Object.fromEntries(names.map((name) => [`grp.test.kavatrilo.${name}`, [`first:${name}`, `second:${name}`]])),
);
