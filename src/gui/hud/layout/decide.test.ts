/*
 * Checks the placing functions with plain boxes, so no page is needed. The tests share a 1280 by
 * 720 screen without insets, and a map with its side column in the top right corner. Expected
 * numbers follow from `EDGE` (10) and `GAP` (8), so a change to either shifts them.
 */
import { expect, test } from 'vitest';
import { boxAt } from './boxes';
import { dockedWarningPlace, edgePlace, meterPlace, railPlace, sideColumnPlace, topBandPlace } from './decide';

const box = (left: number, top: number, width: number, height: number) => boxAt(left, top, { width, height });
const screen = { width: 1280, height: 720, insets: { top: 0, right: 0, bottom: 0, left: 0 } };
const rail = { width: 160, height: 52 };
const map = box(1090, 10, 180, 200);
const side = box(1030, 10, 52, 160);

// Under the map is 210 + 8 = 218; beside it the shift is 180 + 8 = 188. In the last case that
// shift would put the rail's left edge at -108, so it stays under the map although it covers the
// cluster.
test.each([
  ['in the corner without a map', {}, { top: 10, shift: 0 }],
  ['under the map', { map, side, cluster: [box(970, 400, 300, 260)] }, { top: 218, shift: 0 }],
  ['under the side column of a folded map', { map: box(1190, 10, 80, 24), side }, { top: 178, shift: 0 }],
  ['beside a map that reaches the cluster', { map, cluster: [box(970, 250, 300, 260)] }, { top: 10, shift: 188 }],
  ['under the side column there', { map, side, cluster: [box(970, 250, 300, 260)] }, { top: 178, shift: 188 }],
  [
    'on the screen for all that',
    { map: box(60, 10, 1210, 400), cluster: [box(970, 400, 300, 260)] },
    { top: 418, shift: 0 },
  ],
])('the rail stands %s', (_, corner, place) => {
  expect(railPlace(screen, { rail, ...corner })).toEqual(place);
});

test('the side column stands beside the map while it stays on the screen', () => {
  expect(sideColumnPlace(screen, map, side)).toEqual(side);
  expect(sideColumnPlace(screen, box(60, 10, 1210, 400), side)).toBeUndefined();
});

// The warning ends at 278 + 90 = 368, exactly `GAP` above a cluster at 376; one pixel less leaves
// no room. Along the top it moves in steps of 8 from 10, and 266 is the first that clears the box
// ending at 260.
test('the gear warning docks under its anchor, or takes the first free place at the top', () => {
  const size = { width: 150, height: 90 };
  const anchor = box(1110, 218, 160, 52);
  expect(dockedWarningPlace(screen, size, anchor, box(970, 376, 300, 260))).toEqual(box(1120, 278, 150, 90));
  expect(dockedWarningPlace(screen, size, anchor, box(970, 375, 300, 260))).toBeUndefined();
  expect(topBandPlace(screen, size, [box(10, 10, 250, 100)])).toEqual(box(266, 10, 150, 90));
  expect(topBandPlace(screen, size, [box(140, 10, 1000, 30)])).toBeUndefined();
});

// The middle is (720 - 48) / 2 = 336, searched outwards in steps of 8.
test.each([
  ['in the middle of the right edge', [], [1222, 336]],
  ['above what stands there', [box(1100, 350, 180, 370)], [1222, 296]],
  ['at the left edge', [box(1230, 0, 50, 720)], [10, 336]],
  ['between two full edges', [box(1230, 0, 50, 720), box(0, 0, 50, 720)], [1182, 336]],
])('the download ring stands %s', (_, taken, [left, top]) => {
  expect(edgePlace(screen, { width: 48, height: 48 }, taken)).toEqual(box(left, top, 48, 48));
});

test.each([
  ['right of the currency strip', [], [810, 10]],
  ['left of the side column', [box(800, 0, 100, 60)], [940, 10]],
  ['under the card', [box(800, 0, 230, 60)], [8, 120]],
  ['under the strip when nothing is free', [box(0, 0, 1280, 720)], [480, 50]],
])('the frame-rate meter stands %s', (_, others, place) => {
  // The neighbours count as taken too, so the meter may not cover what it stands beside.
  const near = { strip: box(480, 10, 320, 30), map, side, card: box(10, 10, 250, 100) };
  const { left, top } = meterPlace(screen, { width: 80, height: 48 }, 1, near, [...Object.values(near), ...others]);
  expect([left, top]).toEqual(place);
});
