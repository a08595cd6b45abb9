/*
 * Runs the handlers of lotto, wheel and slot machine against the real data models, with the chat
 * and the balances replaced by recorders. Timers are faked, so countdowns and patience pass
 * without waiting. The tests care most about order: what is told at once, what is held back until
 * a reveal ends, and what must not be told twice.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { _LottoData } from '#src/gamedata/fair/LottoData';
import { _LuckySpinData } from '#src/gamedata/fair/LuckySpinData';
import { _SlotMachine, PULL_PATIENCE_MS } from '#src/gamedata/fair/SlotMachineData';
import type { ZoneEvents } from '../types';
import * as chance from './chance';

// biome-ignore format: a record reads best in rows
const ROUND: ZoneEvents['lotto_state'] = {
  action: 1, active: true, type: 1, maxNumber: 30, picks: 6, cost: 100, jackpot: 999, jackpotCap: 0, secondsLeft: 60,
  ticket: [0, 0, 0, 0, 0, 0], hasDraw: false, draw: [], prizePct: [0, 0, 0, 15],
};
const DRAW = { action: 3, draw: [1, 2, 3, 4, 5, 6], matched: 0, prize: 0, pot: 999, winner: '' };
// biome-ignore format: a record reads best in rows
const TURN = {
  action: 2, result: 0, slot: 0, itemType: 255, itemNo: 0, quantity: 50, label: '', secondsLeft: 0,
  rewardPoints: 250, paid: true, diamonds: 0, paidRemaining: 2,
};
const PULL = {
  action: 2,
  result: 0,
  reels: [0, 0, 0],
  jackpot: true,
  payment: 0,
  paymentAmount: 10,
  rewardPoints: 0,
  diamonds: 7,
  reward: [{ itemType: 12, itemNo: 527, quantity: 10 }],
};

/**
 * Chat lines of all three levels, in the order they came.
 */
let lines: string[];
/**
 * One entry per balance change, as [diamonds, reward points]; undefined marks the one left alone.
 */
let balances: unknown[][];

// The models are built anew for each test, because whether a round was seen and which pull number
// comes next are remembered in them.
beforeEach(() => {
  vi.useFakeTimers();
  [lines, balances] = [[], []];
  const say = (line: string) => lines.push(line);
  vi.stubGlobal('GCM', { notice: say, system: say, error: say });
  vi.stubGlobal('MC', {
    itemMall: { setBalances() {} },
    achievements: { setBalances: (...both: unknown[]) => balances.push(both) },
  });
  vi.stubGlobal('netGame', null);
  vi.stubGlobal('LottoData', new _LottoData());
  vi.stubGlobal('LuckySpinData', new _LuckySpinData());
  vi.stubGlobal('SlotMachineData', new _SlotMachine());
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('an open round is announced once, and counts down to no less than 0', () => {
  chance.onLottoState(ROUND);
  chance.onLottoState(ROUND);
  expect(lines).toEqual(['[Lotto] A round is open -- jackpot 999 zivev, tickets 100.']);
  // A ticket of zeros counts as none. Three matches pay 15 % of 999, which is 149.85 and is cut to
  // 149; four have no entry in `prizePct` and pay 0.
  expect([LottoData.hasTicket(), LottoData.prizeFor(3), LottoData.prizeFor(4)]).toEqual([false, 149, 0]);
  // Half a second is left, and it is rounded up to 1.
  vi.advanceTimersByTime(59_500);
  expect(LottoData.secondsToDraw()).toBe(1);
  vi.advanceTimersByTime(9000);
  expect(LottoData.secondsToDraw()).toBe(0);
});

test('the drawn ticket outlasts the next round, but not its character', () => {
  const ticket = [1, 7, 8, 9, 10, 11];
  chance.onLottoState({ ...ROUND, ticket });
  chance.onLottoDraw({ ...DRAW, matched: 1 });
  // The new round brings a ticket of zeros, which must clear `ticket` but leave `drawnTicket` for
  // the draw still on show.
  chance.onLottoState({ ...ROUND, hasDraw: true, draw: DRAW.draw });
  expect(lines.at(-1)).toBe('[Lotto] You matched 1 number -- no prize this time.');
  expect(LottoData).toMatchObject({ active: true, ticket: [], drawnTicket: ticket, lastDraw: DRAW.draw });
  LottoData.forgetTickets();
  expect(LottoData.drawnTicket).toEqual([]);
});

test("a turning wheel holds back line and prize, but not the spin's price", () => {
  // Plays the part of an open window: it begins its reveal while the result is being announced,
  // before the handler asks when to tell the prize.
  LuckySpinData.on('result', () => LuckySpinData.beginReveal());
  chance.onWheelResult(TURN);
  // The price is settled already, with 0 diamonds left, while the 250 reward points would give the
  // prize away.
  expect([lines, balances]).toEqual([[], [[0, undefined]]]);
  LuckySpinData.endReveal();
  // A second end must not tell the prize again.
  LuckySpinData.endReveal();
  expect([lines, balances.at(-1)]).toEqual([['[Lucky Spin] You won 50 Reward Points!'], [undefined, 250]]);
});

// The last row stays `paid`, so its diamonds are settled although the answer is a refusal.
test.each([
  [{ quantity: 0, rewardPoints: 0, paid: false }, 'No luck this time. Come back for your next free spin.', []],
  [{ result: 1, paid: false }, 'Your free spin is not ready yet.', []],
  [{ result: 9 }, 'The wheel is not available right now.', [[0, undefined]]],
])('without a window, the answer %o is told at once', (answer, line, expected) => {
  chance.onWheelResult({ ...TURN, ...answer });
  expect([lines, balances]).toEqual([[`[Lucky Spin] ${line}`], expected]);
});

// The first pull runs out of patience and is sent again. The refusal then answers the first
// sending and the prize the second, so the refusal must not make the prize look like an echo.
test('a late refusal does not swallow the prize of the pull that was sent again', () => {
  SlotMachineData.beginPull();
  vi.advanceTimersByTime(PULL_PATIENCE_MS);
  SlotMachineData.beginPull();
  chance.onSlotResult({ ...PULL, result: SlotMachineData.RESULT.NO_ROOM });
  chance.onSlotResult(PULL);
  expect(lines.at(-1)).toBe('[Slot Machine] JACKPOT! 10x item 527!');
});

test.each([
  ['its time is up', () => vi.advanceTimersByTime(PULL_PATIENCE_MS)],
  ['the session ends', () => SlotMachineData.stopWaiting()],
])('a pull without an answer is sent under the same number once %s, and told once', (_, giveUp) => {
  const nonce = SlotMachineData.beginPull();
  giveUp();
  expect(SlotMachineData.pending).toBe(false);
  // Keeping the number marks this as the same pull sent again, not a new one.
  expect(SlotMachineData.beginPull()).toBe(nonce);
  chance.onSlotResult(PULL);
  // The second answer is only the echo of the resent pull and must add no line.
  chance.onSlotResult(PULL);
  expect(lines).toEqual(['[Slot Machine] JACKPOT! 10x item 527!']);

  // Once answered, the next pull takes a new number, and its answer is heard again.
  expect(SlotMachineData.beginPull()).toBe(nonce + 1);
  chance.onSlotResult({ ...PULL, result: 3, diamonds: 5 });
  expect([lines[1], balances.at(-1)]).toEqual(['[Slot Machine] Your bag is too full -- nothing was charged.', [5, 0]]);
});
