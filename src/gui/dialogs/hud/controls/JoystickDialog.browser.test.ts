/*
 * Drives the joystick with made-up touches in a real layout, and checks the vector it reports and
 * whether it finds room. Each test gets a new stick, so no held finger carries over.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { setTemplate } from '#src/gui/testing/windowSystem';
import '#src/gui/hud/GameUI';
import { middle, touch } from '#src/gui/testing/pointer';
import { JoystickDialog } from './JoystickDialog';
import joystick from './joystick.html?raw';

/**
 * Must equal half the painted width of the pad, by which ThumbPad divides: 0.5 × 66 = 33 pixels,
 * and 33 / 66 is 0.5 again.
 */
const RADIUS = 66;
let stick: JoystickDialog;

beforeEach(() => {
  setTemplate('joystick', joystick);
  ui.applyLayoutClass();
  document.body.append(ui._element);
  stick = new JoystickDialog();
  stick.reposition();
  stick.show();
});
afterEach(() => stick.close());

/** So many radii from the middle. */
function finger(type: string, right: number, down: number, id = 1): void {
  const pad = stick._element.querySelector('.js-base')!;
  const [x, y] = middle(pad);
  touch(pad, type, [x + right * RADIUS, y + down * RADIUS], id);
}

// 0.17 lies just inside the dead zone of 0.18, hence null. 3 is beyond the rim: 3 / 3 leaves x at
// 1, and the magnitude is capped at 1.
test.each([
  [0.17, 0, null],
  [0, -0.5, { x: 0, y: -0.5, magnitude: 0.5 }],
  [3, 0, { x: 1, y: 0, magnitude: 1 }],
])('a finger at %f, %f', (right, down, vector) => {
  finger('touchstart', 0, 0);
  finger('touchmove', right, down);
  expect(stick.vector()).toEqual(vector);
});

test('it follows the first finger alone, and lets go of it when it is hidden', () => {
  finger('touchstart', 1, 0);
  for (const type of ['touchstart', 'touchmove', 'touchend']) finger(type, -1, 0, 2);
  expect(stick.vector()?.x).toBe(1);
  stick.hide();
  finger('touchmove', 1, 0);
  expect(stick.vector()).toBeNull();
});

// Neighbouring pixels pin down the exact edge of the comparison.
test.each([
  [258, true],
  [257, false],
])('above a chat box whose top is at %i there is room: %s', (top, hasRoom) => {
  setTemplate('chat', `<div class="dialog chatbox" style="top: ${top}px; width: 99px; height: 99px"></div>`);
  const chat = ui.dialog('chat');
  expect(stick.reposition()).toBe(hasRoom);
  chat.close();
});

test('it stays under the thumb when its room goes, until the thumb lets go', () => {
  const { top } = stick._element.style;
  finger('touchstart', 1, 0);
  setTemplate('chat', '<div class="dialog chatbox" style="top: 200px; width: 99px; height: 99px"></div>');
  const chat = ui.dialog('chat');
  // While held, the stick returns early and measures nothing; after touchend the same chat box
  // leaves it no room.
  expect([stick.reposition(), stick._element.style.top]).toEqual([true, top]);
  finger('touchend', 1, 0);
  expect(stick.reposition()).toBe(false);
  chat.close();
});
