import type { Side } from '../../utils/base/TipParams';

/** What stays free between the box and the edge of the page, in pixels. */
const MARGIN = 8;
/** So far the tight corner should reach over the target, in pixels. */
const REACH = 16;
/** Between the points at which the page is asked what lies there, in pixels: less than the height of a line, and of the width of a button. */
const STEP = { x: 20, y: 12 };

const SIDES = ['top', 'bottom', 'right', 'left'] as const;

type Place = { side: Side; isBelow: boolean; isBefore: boolean; left: number; top: number; width: number; height: number; fits: boolean };

/**
 * The box's tight corner touches the target on that side, or on another if only there it covers nothing that is read or tapped.
 * Where everything is taken, it leaves at least the screen's main button free. It never leaves the window. Answers the side where
 * it covers nothing, if there is one.
 */
export function placeCallout(box: HTMLElement, target: Element, side: Side = 'top'): Side | undefined {
  const area = target.getBoundingClientRect();
  const places = [side, ...SIDES.filter((other) => other !== side)].flatMap((one) => placesAt(one, box, area));
  const free = places.find((place) => place.fits && isFree(place, box));
  const besideMain = places.filter((place) => !coversMainButton(place));
  const { isBelow, isBefore, left, top, ...chosen } = free ?? besideMain.find(({ fits }) => fits) ?? besideMain[0] ?? places[0]!;
  box.style.setProperty('--room', `${roomAt(chosen.side, area)}px`);
  box.classList.toggle('is-below', isBelow);
  box.classList.toggle('is-before', isBefore);
  box.style.left = `${left}px`;
  box.style.top = `${top}px`;
  return free?.side;
}

/** Above or below, a box that is wider than this is pushed aside by the window's edge, and points at something else. */
function roomAt(side: Side, { left, right }: DOMRect): number {
  if (side === 'left') return Math.floor(left - MARGIN);
  if (side === 'right') return Math.floor(innerWidth - right - MARGIN);
  return Math.max(innerWidth - left, right) - MARGIN - REACH;
}

/** The tight corner may be at either end of the box's edge. */
function placesAt(side: Side, box: HTMLElement, area: DOMRect): Place[] {
  box.style.setProperty('--room', `${roomAt(side, area)}px`);
  const { offsetWidth: width, offsetHeight: height } = box;
  const isBeside = side === 'left' || side === 'right';
  const inside = (start: number, room: number) => Math.max(MARGIN, Math.min(start, room - MARGIN));
  const at = (x: number, y: number, isBelow: boolean, isBefore: boolean): Place => {
    const [wantedLeft, wantedTop] = [isBefore ? x - width : x, isBelow ? y : y - height];
    const [left, top] = [inside(wantedLeft, innerWidth - width), inside(wantedTop, innerHeight - height)];
    const [pushedX, pushedY] = [x + left - wantedLeft, y + top - wantedTop];
    // The window's edge may push the corner along the target, but neither over it nor past it.
    const fits = isBeside
      ? left === wantedLeft && pushedY >= area.top && pushedY <= area.bottom
      : top === wantedTop && pushedX >= area.left && pushedX <= area.right;
    return { side, isBelow, isBefore, left, top, width, height, fits };
  };
  if (isBeside) {
    const [x, isBefore] = side === 'left' ? [area.left, true] : [area.right, false];
    const middle = (area.top + area.bottom) / 2;
    return [
      at(x, middle, false, isBefore),
      at(x, middle, true, isBefore),
      at(x, area.bottom, false, isBefore),
      at(x, area.top, true, isBefore),
    ];
  }
  const [middle, y, isBelow] = [(area.left + area.right) / 2, side === 'top' ? area.top : area.bottom, side === 'bottom'];
  const places = [at(middle, y, isBelow, false), at(middle, y, isBelow, true)];
  return area.left > innerWidth - MARGIN - width ? places.reverse() : places;
}

function isFree({ left, top, width, height }: Place, box: HTMLElement): boolean {
  for (let y = top + 2; y < top + height; y += STEP.y) {
    for (let x = left + 2; x < left + width; x += STEP.x) if (isTaken(x, y, box)) return false;
  }
  return true;
}

/** What the screen on show offers as the next step. */
export const mainButtons = (): Element[] => [...document.querySelectorAll('.panel.active .btn-main')];

const coversMainButton = ({ left, top, width, height }: Place): boolean =>
  mainButtons().some((button) => {
    const area = button.getBoundingClientRect();
    return left < area.right && left + width > area.left && top < area.bottom && top + height > area.top;
  });

/** Something is to be read or tapped there. */
function isTaken(x: number, y: number, box: HTMLElement): boolean {
  const found = document.elementsFromPoint(x, y).find((element) => !box.contains(element));
  if (found?.closest('a, button, input, select, textarea, img')) return true;
  return [...(found?.childNodes ?? [])].some((node) => node instanceof Text && node.data.trim());
}
