/*
 * Checks the lane arithmetic on screens without insets: first the desktop bar's place, then how a
 * sideways phone is split.
 */
import { expect, test } from 'vitest';
import { desktopLane, laneSplit, placeInLane } from './quickBarLanes';

const screen = (width: number) => ({ width, height: 720, insets: { top: 0, right: 0, bottom: 0, left: 0 } });

test.each([
  ['in the middle', 1600, 460, { left: 500, width: 600 }],
  ['clear of the chat', 1366, 410, { left: 430, width: 600 }],
  ['narrower beside a chat that has grown', 1366, 530, { left: 540, width: 492 }],
])('on a desktop the bar stands %s', (_where, width, chatRight, place) => {
  expect(placeInLane(desktopLane(screen(width), chatRight), width / 2, 600)).toEqual(place);
});

// At 500 the lane is 500 - 8 - 8 = 484, above the least of 480; at 495 it is 479, hence null.
test.each([
  [844, { chatLeft: 8, chatWidth: 360, barLeft: 376, barWidth: 460 }],
  [500, { chatLeft: 8, chatWidth: 356, barLeft: 372, barWidth: 120 }],
  [495, null],
])('the lane of a phone %i wide is shared with the chat', (width, split) => {
  expect(laneSplit(screen(width))).toEqual(split);
});
