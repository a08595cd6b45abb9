/*
 * Checks the arithmetic of the party panel's place, open and folded, on plain boxes without a DOM.
 * Each row overrides a few values of a usual layout and names the place expected from it.
 */
import { expect, test } from 'vitest';
import { boxAt } from '#src/gui/hud/layout/boxes';
import { foldedPlace, openPlace } from './partyPlaces';

const screen = { width: 320, height: 600, insets: { top: 0, right: 4, bottom: 0, left: 6 } };
const box = (left: number, top: number, width = 100, height = 48) => boxAt(left, top, { width, height });

// With room, left is 6 + 10 = 16, top 150 + 8 = 158 and the height 590 - 158 = 432. In the short
// column only 222 - 158 = 64 is left, under the minimum of 96, so the top climbs to 222 - 96 =
// 126.
test.each([
  ['with room', {}, { left: 16, top: 158, maxHeight: 432, maxWidth: undefined }],
  ['beside the folded tracker', { gutter: 56 }, { left: 72, maxWidth: 234 }],
  ['over a control, but not one beside it', { controls: [box(0, 400), box(290, 200)] }, { maxHeight: 234 }],
  ["over the thumbstick's room", { stickFloor: 450 }, { maxHeight: 292 }],
  ['in a short column', { controls: [box(0, 230)] }, { top: 126, maxHeight: 96 }],
  [
    "on a banner, but not on the banner's button",
    { columnEnd: 300, controls: [box(0, 380), box(40, 260)] },
    { top: 156, maxHeight: 96 },
  ],
  ['in no column at all', { controls: [box(0, 170)] }, { top: 110, maxHeight: 96 }],
])('the open panel %s', (_name, more, place) => {
  const usual = { screen, width: 260, gutter: 0, columnEnd: 150, cardEnd: 102, controls: [], stickFloor: Infinity };
  expect(openPlace({ ...usual, ...more })).toMatchObject(place);
});

// Under the folded tracker the button would end at 158 + 8 + 48 = 214. A control at 200 puts the
// floor at 192, so it moves beside the tracker, to 64 + 8 = 72.
test.each([
  ['beside the open tracker', { tracker: { ...box(72, 110), isOpen: true } }, { left: 16, top: 110 }],
  ['under the folded one', {}, { left: 16, top: 166 }],
  ['at its foot', { controls: [box(0, 200)] }, { left: 72, top: 110 }],
  ['alone, over the chat', { tracker: undefined, controls: [box(0, 200)] }, { left: 16, top: 144 }],
])('the button %s', (_name, more, place) => {
  const usual = { screen, size: 48, tracker: { ...box(16, 110, 48), isOpen: false }, columnEnd: 158, controls: [] };
  expect(foldedPlace({ ...usual, ...more })).toEqual(place);
});
