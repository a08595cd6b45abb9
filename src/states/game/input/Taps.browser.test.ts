/*
 * Plays written gestures as real touch events into Taps and compares the picks that come out. Fake
 * timers supply both the waits and the events' time stamps, so the limits for taps and double taps
 * can be met to the millisecond. The picker only notes its calls, and the camera rig is a stub.
 */
import { afterEach, expect, test, vi } from 'vitest';
import '#src/helpers/staff/FreeCam';
import '#src/gamedata/pastimes.list';
import '#src/helpers/views/KotdWatch';
import '#src/audio/testing/silence';
import type { CameraRig } from '../CameraRig';
import type { Following } from '../Following';
import { HoldWalk } from './HoldWalk';
import { Taps } from './Taps';

afterEach(() => vi.useRealTimers());

/** An event of the fake clock's time. */
function touch(type: string, init: TouchEventInit): TouchEvent {
  // Taps measures by timeStamp, which the browser would set from its own clock, so the fake time
  // is laid over it.
  return Object.defineProperty(new TouchEvent(type, init), 'timeStamp', { value: Date.now() });
}

/**
 * "v10" is a finger that comes down at 10 pixels, ">30" its move, "^" the last one's lifting; a number is a wait. "^600"
 * is heard of so many milliseconds late, after a long frame.
 */
test.each([
  ['v0 100 >12 ^', 'tap'],
  ['v0 >13 >0 ^', ''],
  ['v0 450 ^', ''],
  ['v0 v50 ^ ^', ''],
  ['v0 v50 ^ ^ v0 ^', 'tap'],
  ['v0 ^ 200 v30 ^ 100 v30 ^', 'tap tap double tap'],
  ['v0 ^ 350 v0 ^', 'tap tap'],
  ['v0 ^ 100 v50 ^', 'tap tap'],
  ['v0 100 ^600', 'tap'],
])('the gesture "%s" is "%s"', (gesture, meaning) => {
  // The limits are exclusive: a second tap after 350 ms or 50 pixels away starts anew, while 200
  // ms and 30 pixels make a double. That clears the remembered tap, so a third is single again.
  vi.useFakeTimers();
  const picks: string[] = [];
  const picker = { pick: () => picks.push('tap') > 0, pickTwice: () => picks.push('double') };
  const taps = new Taps(picker, new HoldWalk({} as Following), { noteInput() {} } as CameraRig);
  const touches: Touch[] = [];
  const finger = (step: string) => new Touch({ identifier: 0, target: document, clientX: Number(step.slice(1)) });
  for (const step of gesture.split(' ')) {
    if (step[0] === 'v') {
      touches.push(finger(step));
      taps.start(touch('touchstart', { touches }));
    } else if (step[0] === '>') {
      touches[0] = finger(step);
      taps.move(touch('touchmove', { touches }));
    } else if (step[0] === '^') {
      // The splice must come first: it takes the lifted finger out, and `touches` then holds those
      // still down.
      const end = touch('touchend', { changedTouches: touches.splice(-1), touches, cancelable: true });
      // The event already has its time, so this wait delays only the handler. A bare "^" waits 0
      // ms.
      vi.advanceTimersByTime(Number(step.slice(1)));
      taps.end(end);
      expect(end.defaultPrevented, 'no mouse press follows').toBe(true);
    } else {
      vi.advanceTimersByTime(Number(step));
    }
  }
  expect(picks.join(' ')).toBe(meaning);
});
