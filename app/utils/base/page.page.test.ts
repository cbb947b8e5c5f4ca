import { expect, it } from 'vitest';
import { Util } from './Util';

/** A box with text that needs `lines` lines at 20 px. */
function box(height: number, lines: number) {
  document.body.innerHTML = `<div style="font-size: 20px; height: ${height}px"><p style="margin: 0; line-height: 1">${'a<br>'.repeat(lines)}</p></div>`;
  const element = document.querySelector('div')!;
  return { element, textContainer: document.querySelector('p')! };
}

it.each([
  // height of the box, lines → font size
  [100, 5, 20],
  [90, 5, 17.6], // three steps of 0.8 px
  [10, 5, 13.6], // all steps taken
])('fits %i px with %i lines at %d px', (height, lines, size) => {
  const { element, textContainer } = box(height, lines);
  Util.dynamicFontSize(element, { textContainer, tries: 8, squeezeFactor: 0.04 });
  expect(Number.parseFloat(getComputedStyle(element).fontSize)).toBeCloseTo(size);
});

it('measures an element with all that is around its content', () => {
  document.body.innerHTML = '<div style="width: 10.5px; height: 20px; padding: 1px; border: 2px solid; margin: 3px 4px"></div>';
  const element = document.querySelector('div')!;
  expect([Util.outerWidth(element), Util.outerHeight(element)]).toEqual([24.5, 32]);
});
