import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Session } from '../../utils/learning/Session';
import { type HeaderOptions, renderHeader } from './header';

beforeEach(() => {
  document.body.innerHTML = '<header><div id="defaultHeader"></div></header>';
});
afterEach(() => vi.useRealTimers());

const controls = () =>
  [...document.querySelectorAll('header :is(a, button, input)')].map((control) => control.getAttribute('href') ?? control.localName);

it.each<[HeaderOptions, string[]]>([
  [{}, ['button']],
  [{ left: 'none', helpId: 140200, searchBtn: true }, ['#page/140200']],
  [{ left: 'home', searchBtn: true, isExplore: true }, ['#index', '#card/new/userCat_800', '#search']],
  [{ addcardCategory: '200' }, ['button', '#card/new/200']],
  [{ onSearch() {}, helpId: 140200 }, ['button', 'input']],
])('%o has the controls %o', (options, expected) => {
  renderHeader(options);
  expect(controls()).toEqual(expected);
});

it('shows a sync at once, on every screen, and for a second after its end', () => {
  vi.useFakeTimers();
  const isShown = () => document.querySelector('.btn-sync') !== null;
  Session.setIsSyncingInBackground(true);
  renderHeader({});
  Session.setIsSyncingInBackground(false);
  vi.advanceTimersByTime(999);
  expect(isShown()).toBe(true);
  vi.advanceTimersByTime(1);
  expect(isShown()).toBe(false);
});
