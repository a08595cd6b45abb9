/*
 * Feeds the camera controls made-up events and checks where the camera ends up. A bare emitter
 * takes the place of the input hub, and a fresh emitter and camera for each test keep its events
 * from reaching an earlier test's controls. The movement tests press keys, call `update(1)` and
 * read the position; the orbit test makes no such call, since the drag, wheel and touch handlers
 * update by themselves. The last test builds the real hub and sends it DOM events instead.
 */
import * as THREE from 'three';
import { beforeEach, expect, test } from 'vitest';
import { EventEmitter } from '../util/EventEmitter';
import { FlyControls } from './FlyControls';
import { FreeFlyControls } from './FreeFlyControls';
import { _InputManager } from './InputManager';
import { OrbitControls } from './OrbitControls';

const [SHIFT, A, D, E, F, R, S, W] = [16, 65, 68, 69, 70, 82, 83, 87];

let input: EventEmitter;
let camera: THREE.PerspectiveCamera;

beforeEach(() => {
  input = new EventEmitter();
  camera = new THREE.PerspectiveCamera();
  // Has to come before the controls are made: OrbitControls works out the rotation from
  // `camera.up` to the Y axis once, in its constructor.
  camera.up.set(0, 0, 1);
});

const keys =
  (name: string) =>
  (...codes: number[]) => {
    for (const keyCode of codes) input.emit(name, { keyCode });
  };
const press = keys('keydown');
const release = keys('keyup');
const mouse = (type: string, init: MouseEventInit) => input.emit(type, new MouseEvent(type, init));
const moved = () => {
  // Adding 0 turns a rounded -0 into 0, which `toEqual` would tell apart.
  const place = camera.position.toArray().map((value) => Math.round(value * 1000) / 1000 + 0);
  camera.position.set(0, 0, 0);
  return place;
};

test('the free-fly camera flies where it looks, and rises along the world', () => {
  // A new camera looks straight down.
  const controls = new FreeFlyControls(camera, input);
  controls.movementSpeed = 10;
  const cases: [held: number[], place: number[]][] = [
    [[W], [0, 0, -10]],
    [[S], [0, 0, 10]],
    [[R], [0, 0, 10]],
    [[F], [0, 0, -10]],
    [
      [W, SHIFT],
      [0, 0, -50],
    ],
    [
      [W, SHIFT, E],
      [0, 0, -40],
    ],
  ];
  for (const [held, place] of cases) {
    press(...held);
    controls.update(1);
    release(...held);
    expect(moved(), String(held)).toEqual(place);
  }

  // E is still held after SHIFT goes up, yet the distance must be the plain 10 and not a boosted
  // one.
  press(W, SHIFT, E);
  release(SHIFT);
  controls.update(1);
  expect(moved(), 'releasing one speed key ends both').toEqual([0, 0, -10]);
  release(W);
  input.emit('keydown', { keyCode: W, altKey: true });
  controls.update(1);
  expect(moved(), 'Alt').toEqual([0, 0, 0]);
});

test('a drag turns the free-fly camera, until the controls are disposed of', () => {
  // A level heading along Y, so that both angles measured below start at 0 degrees.
  camera.lookAt(0, 1, 0);
  const controls = new FreeFlyControls(camera, input);
  const heading = () => camera.getWorldDirection(new THREE.Vector3());
  const drag = (x: number, y: number) => {
    mouse('mousedown', { clientX: 200, clientY: 200 });
    mouse('mousemove', { clientX: 200 + x, clientY: 200 + y });
    mouse('mouseup', {});
  };
  // A release that belongs to a press elsewhere must not unsettle the count.
  mouse('mouseup', {});
  drag(-100, 0);
  expect(THREE.MathUtils.radToDeg(Math.atan2(-heading().x, heading().y))).toBeCloseTo(30);
  drag(0, -100);
  expect(THREE.MathUtils.radToDeg(Math.asin(heading().z))).toBeCloseTo(30);

  // Taken before a move without a button, so the final check covers that move as well as the drag
  // and the key after `dispose`.
  const before = camera.quaternion.toArray();
  mouse('mousemove', { clientX: 5 });
  controls.dispose();
  drag(50, 50);
  press(W);
  controls.update(1);
  expect([camera.quaternion.toArray(), moved()]).toEqual([before, [0, 0, 0]]);
});

test('the fly camera moves along the axes of the world', () => {
  const controls = new FlyControls(camera, input);
  const cases: [held: number[], place: number[]][] = [
    [[W], [0, -1, 0]],
    [[S], [0, 1, 0]],
    [[A], [1, 0, 0]],
    [[D], [-1, 0, 0]],
    [[R], [0, 0, 1]],
    [[F], [0, 0, -1]],
    [
      [W, S],
      [0, 0, 0],
    ],
  ];
  for (const [held, place] of cases) {
    press(...held);
    controls.update(1);
    release(...held);
    expect(moved(), String(held)).toEqual(place);
  }
  mouse('mousedown', { button: 2 });
  controls.update(1);
  expect(moved(), 'right button').toEqual([0, 1, 0]);
  mouse('mouseup', { button: 2 });
  controls.autoForward = true;
  controls.update(1);
  expect(moved(), 'by itself').toEqual([0, -1, 0]);
});

test('the orbit camera turns and zooms around its target within its limits', () => {
  camera.position.set(0, -10, 0);
  const controls = new OrbitControls(camera, input);
  controls.minDistance = 5;
  controls.minPolarAngle = Math.PI / 4;
  const { clientWidth, clientHeight } = document.documentElement;
  // `buttons` normally carries the bit of the dragging button; passing 0 plays a release that the
  // page never heard.
  const drag = (button: number, x: number, y: number, buttons = { 0: 1, 1: 4, 2: 2 }[button]) => {
    mouse('mousedown', { button, clientX: 0, clientY: 0 });
    mouse('mousemove', { buttons, clientX: x, clientY: y });
    mouse('mouseup', { button });
  };
  const place = () => camera.position.toArray().map((value) => Math.round(value * 100) / 100 + 0);

  // A drag across the whole width is a full turn, so a quarter of it makes 90 degrees.
  drag(2, clientWidth / 4, 0);
  expect(place(), 'a quarter turn').toEqual([-10, 0, 0]);
  drag(0, 99, 99);
  drag(2, 99, 99, 0);
  expect(place(), 'the left button, or one already released').toEqual([-10, 0, 0]);
  // Half the height asks for 180 degrees, from a polar angle of 90 to -90. The clamp stops at 45,
  // where a distance of 10 splits into 7.07 sideways and 7.07 up.
  drag(2, 0, clientHeight / 2);
  expect(place(), 'held at the polar limit').toEqual([-7.07, 0, 7.07]);

  // The left button has no entry in `BUTTON_BITS`, so neither its press nor its release touches
  // the drag in progress.
  mouse('mousedown', { button: 2, clientX: 0, clientY: 0 });
  mouse('mousedown', { button: 0 });
  mouse('mouseup', { button: 0 });
  mouse('mousemove', { buttons: 2, clientX: -clientWidth / 4, clientY: 0 });
  mouse('mouseup', { button: 2 });
  expect(place(), 'turned on through a click').toEqual([0, -7.07, 7.07]);

  const distance = () => camera.position.length();
  // One step nearer is 10 * 0.95 = 9.5. The next event has no `wheelDelta`, so its `detail` of 3
  // is negated, counts as farther and divides by 0.95, back to 10.
  input.emit('mousewheel', { wheelDelta: 120 });
  expect(distance()).toBeCloseTo(9.5);
  input.emit('mousewheel', { detail: 3 });
  expect(distance(), 'the older wheel event').toBeCloseTo(10);
  drag(1, 0, 10);
  expect(distance()).toBeCloseTo(10 / 0.95);
  // Unlimited, fifty steps would bring the distance below 1; `minDistance` holds it at 5.
  for (let i = 0; i < 50; i++) input.emit('mousewheel', { wheelDelta: 120 });
  expect(distance()).toBeCloseTo(5);

  const fingers = (gap: number) => ({
    touches: [
      { pageX: 0, pageY: 0 },
      { pageX: gap, pageY: 0 },
    ],
  });
  input.emit('touchstart', fingers(100));
  input.emit('touchmove', fingers(90));
  expect(distance(), 'closing fingers').toBeCloseTo(5 / 0.95);
});

test('the input hub tells a fresh press from a held key', () => {
  const hub = new _InputManager();
  const held: boolean[] = [];
  hub.on('keydown', (event) => held.push(hub.isHeldPress(event)));
  // Dispatched on the body, so it has to bubble to reach the hub's listener on the document.
  const key = (type: string, repeat = false) =>
    document.body.dispatchEvent(new KeyboardEvent(type, { keyCode: W, repeat, bubbles: true }));

  key('keydown');
  key('keydown');
  key('keydown', true);
  dispatchEvent(new Event('blur'));
  key('keydown');
  // `splice(0)` also empties the list, so the check at the end sees just the last press.
  expect(held.splice(0)).toEqual([false, true, true, false]);

  // Whatever is routed elsewhere meanwhile, the key comes up.
  const handle = hub._handleEvent;
  // The hub drops the key code from `_keysHeld` before it calls `_handleEvent`, so the release
  // counts although nobody is told of it.
  hub._handleEvent = () => {};
  key('keyup');
  hub._handleEvent = handle;
  key('keydown');
  expect(held).toEqual([false]);
});
