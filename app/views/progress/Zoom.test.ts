import { expect, it } from 'vitest';
import { DAY_MS } from '../../utils/base/dates';
import { Zoom } from './Zoom';

const hundredDays = () => new Zoom({ fromMs: 0, toMs: 100 * DAY_MS });
const days = ({ range }: Zoom) => [range.fromMs, range.toMs].map((ms) => Math.round(ms / DAY_MS));

function drag(zoom: Zoom, from: number, to: number): void {
  zoom.startDrag(from);
  zoom.move(1, to);
  zoom.release(1);
}

it.each([
  // drags, from one place to another → days on show
  [[[0.2, 0.6]], [20, 60]],
  [[[0.6, 0.2]], [20, 60]],
  [[[0.5, 0.51]], [0, 100]],
  [
    [
      [0.2, 0.6],
      [0.5, 1],
    ],
    [40, 60],
  ],
  [
    [
      [0.9, 1],
      [0.95, 1],
    ],
    [98, 100],
  ],
])('the drags %j show the days %j', (drags, expected) => {
  const zoom = hundredDays();
  for (const [from, to] of drags) drag(zoom, from!, to!);
  expect(days(zoom)).toEqual(expected);
});

it.each([
  // where two fingers come down, and where they go → days on show
  [
    [0.4, 0.6],
    [0.1, 0.9],
    [38, 63],
  ],
  [
    [0.1, 0.9],
    [0.4, 0.6],
    [0, 100],
  ],
  [
    [0, 0.2],
    [0.5, 0.9],
    [0, 50],
  ],
  [
    [0.4, 0.6],
    [0.5, 0.5],
    [0, 100],
  ],
])('fingers that go from %j to %j show the days %j', (down, up, expected) => {
  const zoom = hundredDays();
  for (const [id, place] of down.entries()) zoom.putFinger(id, place);
  for (const [id, place] of up.entries()) zoom.move(id, place);
  expect(days(zoom)).toEqual(expected);

  zoom.release(0);
  zoom.move(1, 0.3);
  expect(days(zoom)).toEqual(expected);
});
