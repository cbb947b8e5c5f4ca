import '../../../style/main.css';
import { html } from 'lit-html';
import { beforeEach, expect, it } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { AppView } from './AppView';
import { CalloutBox } from './CalloutBox';
import type { AnyView } from './View';

const target = document.createElement('button');
target.style.cssText = 'position: fixed; width: 60px; height: 60px';
target.onclick = () => CalloutBox.show({ target, title: 'Image by:', content: html`<a href="https://ana.example">Ana</a>` });

const callout = () => page.getByRole('dialog', { name: 'Image by:' });

beforeEach(async () => {
  await page.viewport(400, 600);
  document.body.append(target);
  return CalloutBox.hide;
});

/** Where the box's tight corner is, once it has grown to its size. */
async function findTightCorner(box: HTMLElement | SVGElement) {
  await Promise.all(box.getAnimations().map(({ finished }) => finished));
  const { left, right, top, bottom } = box.getBoundingClientRect();
  expect(Math.min(left, top, innerWidth - right)).toBeGreaterThanOrEqual(0);
  const look = getComputedStyle(box);
  if (look.borderTopLeftRadius === '5px') return [left, top] as const;
  if (look.borderTopRightRadius === '5px') return [right, top] as const;
  return look.borderBottomLeftRadius === '5px' ? ([left, bottom] as const) : ([right, bottom] as const);
}

it.each([
  ['above, to the right', 40, 300],
  ['above, to the left', 330, 300],
  ['below, to the right', 40, 0],
  ['below, to the left', 330, 0],
])('stands %s where there is room, and touches what it is about with its tight corner', async (_, left, top) => {
  Object.assign(target.style, { left: `${left}px`, top: `${top}px` });
  await userEvent.click(target);
  const [x, y] = await findTightCorner(callout().element());
  expect(Math.abs(x - left - 30)).toBeLessThan(1);
  expect(Math.abs(y - (top || 60))).toBeLessThan(1);
});

it.each([
  ['a tap beside it', () => userEvent.click(document.body)],
  ['a second tap on the same element', () => userEvent.click(target)],
  ['Escape', () => userEvent.keyboard('{Escape}')],
  ['another screen', () => AppView.trigger('viewShown', {} as AnyView)],
])('is closed by %s', async (_, close) => {
  await userEvent.click(target);
  await expect.element(callout()).toHaveFocus();
  await close();
  await expect.element(callout()).not.toBeInTheDocument();
});
