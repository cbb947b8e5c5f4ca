import '../../../style/main.css';
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { page } from 'vitest/browser';
import { UI } from '../../utils/base/UI';
import { openTestCourse } from '../../utils/database/testCourse';
import { Tutorial } from '../../utils/social/Tutorial';
import { TipBox } from './TipBox';

const target = document.createElement('button');
target.className = 'target';
const bubble = () => document.querySelector<HTMLElement>('.tip');

function offerTip(): void {
  Tutorial.addTooltip('trial', { target: '.target', content: 'Tap here' });
  Tutorial.displayTooltip('trial');
}

beforeEach(async () => {
  await openTestCourse();
  UI.tips = TipBox;
  Tutorial.reset();
  target.hidden = false;
  target.inert = false;
  document.body.append(target);
});

it.each([
  ['its target is hidden', (isSo: boolean) => (target.hidden = isSo)],
  ['a dialog holds its target back', (isSo: boolean) => (target.inert = isSo)],
  ['tips are off', (isSo: boolean) => (isSo ? Tutorial.desactivate() : Tutorial.activate())],
])('a tip is not used up while %s', (_, set) => {
  set(true);
  offerTip();
  expect(bubble()).toBeNull();
  set(false);
  offerTip();
  expect(bubble()).not.toBeNull();
});

it('a tap that was already on its way does not close it, but the cross does', () => {
  const earlyTap = () => new MouseEvent('click', { bubbles: true });
  const [onBubble, onCross] = [earlyTap(), earlyTap()];
  offerTip();
  bubble()!.dispatchEvent(onBubble);
  expect(bubble()).not.toBeNull();
  bubble()!.querySelector('button')!.dispatchEvent(onCross);
  expect(bubble()).toBeNull();
});

it('waits unseen behind a dialog, and goes with its target', async () => {
  offerTip();
  target.inert = true;
  await expect.poll(() => bubble()!.checkVisibility()).toBe(false);
  target.inert = false;
  await expect.poll(() => bubble()!.checkVisibility()).toBe(true);
  target.remove();
  await expect.poll(bubble).toBeNull();
});

it('asks the page what lies there only when something has moved', async () => {
  const nextFrame = () => new Promise(requestAnimationFrame);
  const asked = vi.spyOn(document, 'elementsFromPoint');
  onTestFinished(() => {
    asked.mockRestore();
    target.removeAttribute('style');
  });
  offerTip();
  await nextFrame();
  asked.mockClear();
  await nextFrame();
  await nextFrame();
  expect(asked).not.toHaveBeenCalled();
  target.style.cssText = 'position: fixed; top: 300px';
  await expect.poll(() => bubble()!.offsetTop + bubble()!.offsetHeight).toBe(300);
});

it.each([
  ['above the first', '', 200],
  ['below the last, where something lies above the first', '<a style="position: fixed; inset: 0 0 auto; height: 200px"></a>', 380],
])('of several targets it chooses one beside which it covers nothing: %s', async (_, above, edge) => {
  await page.viewport(390, 700);
  const list = document.createElement('div');
  list.style.cssText = 'position: fixed; inset: 200px 20px auto';
  list.innerHTML = above + '<p class="target" style="height: 60px; margin: 0">A row</p>'.repeat(3);
  document.body.append(list);
  onTestFinished(() => list.remove());
  target.remove();
  offerTip();
  const { offsetTop, offsetHeight } = bubble()!;
  expect(above ? offsetTop : offsetTop + offsetHeight).toBe(edge);
});

it('leaves the main button free where everything is taken, also once that has moved', async () => {
  await page.viewport(390, 700);
  const screen = document.createElement('div');
  screen.className = 'panel active';
  screen.innerHTML = `<a style="position: fixed; inset: 0"></a><button class="btn-main" style="position: fixed; inset: 220px 20px auto">Learn</button>
    <p class="target" style="position: fixed; inset: 300px 20px auto">A row</p>`;
  document.body.append(screen);
  onTestFinished(() => screen.remove());
  target.remove();
  offerTip();
  expect(bubble()!.offsetTop).toBeGreaterThan(300);
  screen.querySelector('button')!.style.top = '350px';
  await expect.poll(() => bubble()!.offsetTop).toBeLessThan(300);
});
