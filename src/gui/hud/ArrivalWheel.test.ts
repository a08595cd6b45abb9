/*
 * Runs three stays in a row on the one shared `LuckySpinData`, so that whatever a stay leaves
 * behind there would spoil the next count.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { ArrivalWheel } from './ArrivalWheel';

const PRIZE = { slot: 0, itemType: 0, itemNo: 0, quantity: 5, refine: 0, weight: 1, label: '' };
const WHEEL = { action: 1, cooldownSecs: 600, diamondCost: 0, paidRemaining: 0, slots: 1, prizes: [PRIZE] };

afterEach(() => void vi.unstubAllGlobals());

test("each stay is greeted by its own account's free spin, and only once", async () => {
  const greetings: number[] = [];
  for (const secondsLeft of [500, 0, 500]) {
    const safeOpen = vi.fn();
    vi.stubGlobal('ui', { safeOpen });
    const stay = new ArrivalWheel();
    stay.offer();
    LuckySpinData.updateState({ ...WHEEL, secondsLeft });
    // The wheel answers a change in a microtask, so the calls are counted only after this pause.
    await Promise.resolve();
    greetings.push(safeOpen.mock.calls.length);
    stay.offer();
    expect(safeOpen).toHaveBeenCalledTimes(greetings.at(-1)!);
    stay.dispose();
  }
  expect(greetings).toEqual([0, 1, 0]);
});
