import type { Side } from '../../utils/base/TipParams';

/** What stays free between the box and the edge of the page, in pixels. */
const MARGIN = 8;
/** So far the tight corner should reach over the target, in pixels. */
const REACH = 16;

type Size = { width: number; height: number };
type Place = { left: number; top: number; isBelow: boolean; isBefore: boolean };

/** The box's tight corner touches the target on that side, or on another where there is no room. It never leaves the window. */
export function placeCallout(box: HTMLElement, target: Element, side: Side = 'top'): void {
  const area = target.getBoundingClientRect();
  // A box that is wider than this is pushed aside by the window's edge, and points at something else.
  box.style.setProperty('--room', `${Math.max(innerWidth - area.left, area.right) - MARGIN - REACH}px`);
  const size = { width: box.offsetWidth, height: box.offsetHeight };
  const { left, top, isBelow, isBefore } = beside(area, size, side) ?? aboveOrBelow(area, size, side);
  box.classList.toggle('is-below', isBelow);
  box.classList.toggle('is-before', isBefore);
  box.style.left = `${inside(left, innerWidth - size.width)}px`;
  box.style.top = `${inside(top, innerHeight - size.height)}px`;
}

const inside = (start: number, room: number) => Math.max(MARGIN, Math.min(start, room - MARGIN));

function beside(area: DOMRect, { width, height }: Size, side: Side): Place | undefined {
  const isBefore = side === 'left';
  const left = isBefore ? area.left - width : area.right;
  if (side === 'top' || side === 'bottom' || left !== inside(left, innerWidth - width)) return undefined;
  const middle = (area.top + area.bottom) / 2;
  const isBelow = middle < height + MARGIN;
  return { left, top: isBelow ? middle : middle - height, isBelow, isBefore };
}

function aboveOrBelow(area: DOMRect, { width, height }: Size, side: Side): Place {
  const middle = (area.left + area.right) / 2;
  const isBelow = area.top < height + MARGIN || (side === 'bottom' && area.bottom + height + MARGIN <= innerHeight);
  const isBefore = area.left > innerWidth - MARGIN - width;
  return { left: isBefore ? middle - width : middle, top: isBelow ? area.bottom : area.top - height, isBelow, isBefore };
}
