/*
 * Checks how many chat lines withoutFloods lets through and how often it tells the sender, using a
 * clock that moves only when the test advances it.
 */
import { expect, test, vi } from 'vitest';
import { say } from '#src/net/packets/game/chat';
import { type Peer, serve } from './PacketServer';
import { withoutFloods } from './withoutFloods';

/**
 * Serves only as the key under which a talk is kept. Each case calls withoutFloods anew, so
 * nothing carries over.
 */
const PEER = {} as Peer;
const MINUTE_MS = 60_000;

// In the flood, 20 lines pass at once and then one for every 200 ms: 20 + 50 = 70. The macro's 15
// lines take up exactly their 3000 ms, so none is lost. Of two floods each passes 20, because the
// first talk ends at 4000 ms and the next burst comes at 5000.
test.each([
  ['typed lines', [{ lines: 1, everyMs: 1000, forMs: MINUTE_MS }], { heard: 60, told: 0 }],
  ["a macro's lines, again and again", [{ lines: 15, everyMs: 3000, forMs: MINUTE_MS }], { heard: 300, told: 0 }],
  ['a flood', [{ lines: 40, everyMs: 10, forMs: 10_000 }], { heard: 70, told: 1 }],
  [
    'two floods',
    [
      { lines: 4000, everyMs: 5000, forMs: 5000 },
      { lines: 4000, everyMs: 5000, forMs: 5000 },
    ],
    { heard: 40, told: 2 },
  ],
])('of %s so much is heard, and its author is told so often', (_what, talks, expected) => {
  // The limiter reads performance.now, so that is all that needs faking.
  vi.useFakeTimers({ toFake: ['performance'] });
  const [hear, tell] = [vi.fn(), vi.fn()];
  const [{ run }] = withoutFloods(tell, [serve(say, hear)]);
  for (const { lines, everyMs, forMs } of talks) {
    for (let ms = 0; ms < forMs; ms += everyMs) {
      for (let line = 0; line < lines; line++) run(PEER, {} as never);
      vi.advanceTimersByTime(everyMs);
    }
  }
  expect({ heard: hear.mock.calls.length, told: tell.mock.calls.length }).toEqual(expected);
  vi.useRealTimers();
});
