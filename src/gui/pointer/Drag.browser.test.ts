/*
 * Presses a mouse button or a finger on one element, plays out what may happen before the release,
 * and compares the order in which `Drag` calls its handlers. They write into one log, which each
 * test empties first. No slop is given, so a mouse drags from 5 pixels on and a finger from 10.
 */
import { expect, it } from 'vitest';
import { mouse, touch } from '../testing/pointer';
import { Drag } from './Drag';

const element = document.body.appendChild(document.createElement('div'));
let log: string[];

for (const name of ['mousedown', 'touchstart'] as const) {
  element.addEventListener(name, (event) => {
    new Drag(event, {
      move: ({ dx }) => log.push(`move ${dx}`),
      end: () => log.push('end'),
      drop: () => log.push('drop'),
      click: () => log.push('click'),
    });
  });
}

const move = (x: number, buttons = 1) => mouse(document, 'mousemove', [x, 0], { buttons });

// The mouseup that follows each act adds `drop` or `click` only if the press is still followed. A
// move to 4 stays a click; one to 5 drags, and coming back to 0 doesn't undo that.
it.each<[what: string, act: () => void, expected: string[]]>([
  ['shakes', () => move(4), ['end', 'click']],
  ['goes away and comes back', () => [move(5), move(0)], ['move 5', 'move 0', 'end', 'drop']],
  ['moves on without its button', () => [move(9), move(20, 0), move(30)], ['move 9', 'end']],
  ['is pressed anew elsewhere', () => [move(9), mouse(document, 'mousedown', [9, 0])], ['move 9', 'end']],
  ['loses the page', () => [move(9), window.dispatchEvent(new Event('blur'))], ['move 9', 'end']],
  [
    'sees another button released',
    () => [mouse(document, 'mouseup', [0, 0], { button: 2 }), move(9)],
    ['move 9', 'end', 'drop'],
  ],
])('a mouse press that %s', (_, act, expected) => {
  log = [];
  mouse(element, 'mousedown', [0, 0]);
  act();
  mouse(document, 'mouseup', [0, 0]);
  expect(log).toEqual(expected);
});

it('follows its own finger only, and keeps the page from scrolling once it drags', () => {
  log = [];
  touch(element, 'touchstart', [0, 0]);
  touch(element, 'touchmove', [50, 0], 2);
  touch(element, 'touchend', [50, 0], 2);
  // True stands for a prevented default: at 9 the page may still scroll, at 10 the drag begins.
  expect([9, 10].map((x) => touch(element, 'touchmove', [x, 0]))).toEqual([false, true]);
  touch(element, 'touchend', [10, 0]);
  expect(log).toEqual(['move 10', 'end', 'drop']);
});
