import '../../../style/main.css';
import { html } from 'lit-html';
import { beforeEach, expect, it, vi } from 'vitest';
import { Latch } from '../../platform/Latch';
import { AppView } from './AppView';
import { View } from './View';

const log: string[] = [];

class Screen extends View<{ id?: number }> {
  prepare(): void | Promise<void> {
    log.push(`prepare ${this.el.id}`);
    this.draw(html`${this.options.id}`);
  }
  override partialRefresh() {
    log.push(`refresh ${this.el.id}`);
    this.draw(html`${this.options.id}`);
  }
  override onClose() {
    log.push(`close ${this.el.id}`);
  }
}
class Home extends Screen {
  static override readonly panel = 'home';
}
class List extends Screen {
  static override readonly panel = 'list';
}
class Flashcard extends Screen {
  static override readonly panel = 'flashcard';
}

type Next = typeof AppView.nextTransition;
async function go(view: Screen, next: Next = {}) {
  Object.assign(AppView.nextTransition, next);
  log.length = 0;
  const shown = AppView.show(view);
  await AppView.changePage(shown);
  return shown;
}
const forward: Next = { type: '', direction: 'forward' };
const back: Next = { type: '' };

beforeEach(() => {
  document.body.innerHTML = ['home', 'list', 'flashcard'].map((id) => `<section id="${id}" class="panel"></section>`).join('');
  AppView.listView.clear();
  AppView.currentView = undefined;
});

it('builds a view on the way forward and shows the kept one on the way back', async () => {
  const home = new Home({ id: 1 });
  await go(home, forward);
  await go(new List({}), forward);
  expect(await go(new Home({ id: 2 }), back)).toBe(home);
  expect(log).toEqual(['refresh home']);
  expect(document.querySelector('.active')?.textContent).toBe('1');

  expect(await go(new Home({ id: 3 }), forward)).not.toBe(home);
  expect(log).toEqual(['close home', 'prepare home']);
});

it('builds a page anew that is marked for it, once', async () => {
  await go(new Home({}), forward);
  await go(new List({}), forward);
  AppView.reloadPage('home');
  await go(new Home({}), back);
  expect(log).toEqual(['close home', 'prepare home']);
  await go(new List({}), back);
  await go(new Home({}), back);
  expect(log).toEqual(['refresh home']);
});

it('a fresh start drops the views kept so far, but not from a flashcard: there the wish waits', async () => {
  await go(new Home({}), forward);
  await go(new Flashcard({}), forward);
  await go(new List({}), { ...forward, cleanHistory: true });
  expect(log).toEqual(['prepare list']);
  await go(new Flashcard({}), forward);
  expect(log).toEqual(['close home', 'close list', 'close flashcard', 'prepare flashcard']);
});

it('leaves a view that wants to be asked only when it agrees, or once without asking', async () => {
  const view = new Home({});
  view.beforeQuit = vi.fn(async () => false);
  AppView.show(view, { confirmBeforeQuit: true });
  const proceed = vi.fn();
  expect(AppView.navigateMaybe('list', proceed)).toBe(false);
  await Promise.resolve();
  expect(proceed).not.toHaveBeenCalled();
  view.beforeQuit = async () => true;
  AppView.navigateMaybe('list', proceed);
  await vi.waitFor(() => expect(proceed).toHaveBeenCalledOnce());
  AppView.leaveWithoutAsking();
  expect(AppView.navigateMaybe('list', proceed)).toBe(true);
  expect(AppView.navigateMaybe('list', proceed)).toBe(false);
});

it('never shows a kept view in place of another screen on the same panel', async () => {
  class OtherList extends List {}
  await go(new List({}), forward);
  await go(new Home({}), forward);
  expect(await go(new OtherList({}), back)).toBeInstanceOf(OtherList);
});

it('a view that is left while it loads comes neither on show nor into the panel', async () => {
  const loaded = new Latch();
  class Slow extends Flashcard {
    override readonly showAfterRender = true;
    override async prepare() {
      await loaded.when();
      this.draw(html`late`);
    }
  }
  const left = go(new Slow({}), forward);
  await go(new Flashcard({ id: 2 }), forward);
  await go(new Home({}), forward);
  loaded.open();
  await left;
  expect(document.querySelector('.active')?.id).toBe('home');
  expect(document.querySelector('#flashcard')?.textContent).toBe('2');
});

it('a view that is left before its move has ended does not hear that it was shown', async () => {
  const shown = vi.fn();
  const list = new List({});
  list.on('shown', shown);
  await go(new Home({}), forward);
  Object.assign(AppView.nextTransition, { type: 'slide', direction: 'forward' });
  const move = AppView.changePage(AppView.show(list));
  await go(new Flashcard({}), forward);
  document.querySelector('#list')?.dispatchEvent(new Event('animationend'));
  await move;
  expect(shown).not.toHaveBeenCalled();
});

it('a new view begins at its top, and a kept one where it was left', async () => {
  class Long extends Screen {
    static override readonly panel: string = 'home';
    override prepare() {
      this.draw(html`<p style="height: 3000px"></p>`);
    }
    override partialRefresh() {}
  }
  class LongList extends Long {
    static override readonly panel = 'list';
  }
  const scroll = (panel: string, top: number) => (document.getElementById(panel)!.scrollTop = top);
  const place = () => document.querySelector('.active')!.scrollTop;

  await go(new Long({ id: 1 }), forward);
  scroll('home', 200);
  await go(new LongList({ id: 1 }), forward);
  expect(place()).toBe(0);
  scroll('list', 300);
  await go(new Long({ id: 1 }), back);
  expect(place()).toBe(200);
  await go(new LongList({ id: 2 }), forward);
  expect(place()).toBe(0);
  scroll('list', 300);
  await go(new LongList({ id: 3 }), forward);
  expect(place()).toBe(0);
});
