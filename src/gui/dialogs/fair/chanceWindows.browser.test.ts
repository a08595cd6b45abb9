/*
 * Drives the lotto, lucky spin and slot machine windows in a real DOM, with fake timers and fresh
 * data objects for each test. A test feeds server states into the data objects, clicks through
 * `click`, and then compares the page's texts or the calls collected in `sent`. Network and chat
 * are recorders, so an answer from the server comes only when a test supplies it. Two tables check
 * the wheel's pure functions without a window.
 */
import '../../testing/windowSystem';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { _LottoData } from '#src/gamedata/fair/LottoData';
import { _LuckySpinData } from '#src/gamedata/fair/LuckySpinData';
import { _SlotMachine } from '#src/gamedata/fair/SlotMachineData';
import { setTemplate } from '../../testing/windowSystem';
import './lotto/LottoDialog';
import lotto from './lotto/lotto.html?raw';
import './slots/SlotMachineDialog';
import slotmachine from './slots/slotmachine.html?raw';
import { SPIN_PATIENCE_MS } from './wheel/LuckySpinDialog';
import luckyspin from './wheel/luckyspin.html?raw';
import { landingAngle } from './wheel/Wheel';
import { wheelCopy } from './wheel/wheelCards';

// biome-ignore format: a record reads best in rows
const ROUND = {
  action: 1, active: true, type: 1, maxNumber: 40, picks: 2, cost: 100, jackpot: 1000, jackpotCap: 0,
  secondsLeft: 3600,
  ticket: [], hasDraw: false, draw: [], prizePct: [0, 10, 100],
};
/**
 * The result is spread into wheel prizes and into `TURN`, so its `slot` must match the prize's
 * place in `prizes`.
 */
const money = (quantity: number, slot = 0) => ({
  slot,
  itemType: 0,
  itemNo: 0,
  quantity,
  refine: 0,
  weight: 1,
  label: '',
});
const WHEEL = {
  action: 1,
  secondsLeft: 0,
  cooldownSecs: 60,
  diamondCost: 2,
  paidRemaining: 3,
  slots: 2,
  prizes: [money(5), money(9, 1)],
};
const TURN = {
  action: 2,
  ...money(9, 1),
  result: 0,
  secondsLeft: 0,
  rewardPoints: 0,
  paid: true,
  diamonds: 1,
  paidRemaining: 2,
};
/**
 * The balances matter: 50 reward points pay for a spin at 10, but 1 diamond doesn't pay for one at
 * 2.
 */
const MACHINE = {
  action: 1,
  rpCost: 10,
  diamondCost: 2,
  normalReward: 2,
  jackpotReward: 10,
  rewardPoints: 50,
  diamonds: 1,
  reelCount: 3,
  symbols: [527, 529].map((itemNo, index) => ({
    index,
    itemType: 12,
    itemNo,
    weight: 1,
    weightTotal: 2,
    label: 'Ore',
  })),
};
/**
 * Faces 0 and 2 are equal and the middle one differs, which makes a pair without a jackpot.
 */
const PULL = {
  action: 2,
  result: 0,
  reels: [0, 1, 0],
  jackpot: false,
  payment: 0,
  paymentAmount: 10,
  rewardPoints: 40,
  diamonds: 1,
  reward: [],
};

let sent: string[];
const all = (selector: string) => [...ui._element.querySelectorAll<HTMLElement>(selector)];
const texts = (selector: string) => all(selector).map(({ textContent }) => textContent);
const click = (...selectors: string[]) => {
  // Each selector is looked up just before its click, so elements that an earlier click replaced
  // are found anew. A selector without a match throws and fails the test.
  for (const selector of selectors) all(selector)[0].click();
};

beforeAll(() => {
  // The shorthand keys serve as template names, so they must equal the names that the dialogs
  // load.
  for (const [name, markup] of Object.entries({ lotto, luckyspin, slotmachine })) setTemplate(name, markup);
  document.body.append(ui._element);
});
beforeEach(() => {
  vi.useFakeTimers();
  // The recorders read the variable `sent` when called, so a new array here, or one emptied by
  // `splice(0)`, goes on collecting.
  sent = [];
  const record =
    (name: string) =>
    (...args: unknown[]) =>
      sent.push([name, ...args].join(' '));
  // Whatever method is asked for yields a recorder, which joins name and arguments by spaces: a
  // ticket of 3 and 9 becomes `lottoBuyTicket 3,9`.
  vi.stubGlobal('netGame', new Proxy({}, { get: (_, name: string) => record(name) }));
  vi.stubGlobal('GCM', { system: record('chat'), error: record('chat') });
  vi.stubGlobal('Settings', { get: () => 0 });
  vi.stubGlobal('LottoData', new _LottoData());
  vi.stubGlobal('LuckySpinData', new _LuckySpinData());
  vi.stubGlobal('SlotMachineData', new _SlotMachine());
});
afterEach(() => {
  // The loop runs over a copy, so a change to the list during closing can't make it skip a dialog.
  // Closing comes before the stubs are removed, while the globals still stand.
  for (const dialog of ui._dialogs.slice()) dialog.close();
  localStorage.clear();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a number that a smaller grid lacks is dropped, and a purchase without an answer can be tried again', () => {
  const number = (n: number) => `.lotto-num:nth-child(${n})`;
  LottoData.updateState(ROUND);
  ui.lottoDialog();
  expect(texts('.lotto-foot, .match')).toEqual(['Draw in 1h 0m', 'Match 2 (jackpot)', 'Match 1']);
  // 40 and 9 fill both picks, so 1 is refused with a chat line.
  click(number(40), number(9), number(1));
  expect(sent.splice(0).at(-1)).toContain('That is already 2 numbers');
  // With 30 cells the 40 goes and only 9 stays picked.
  LottoData.updateState({ ...ROUND, maxNumber: 30 });
  // The first purchase has one number and isn't sent. After 3 is added the second goes out, and
  // the third and the quick pick meet a purchase still unanswered.
  click('.lotto-buy', number(3), '.lotto-buy', '.lotto-buy', '.lotto-quick');
  // 6000 ms is past the lotto window's patience of 5000 ms, so the quick pick is now accepted.
  vi.advanceTimersByTime(6000);
  click('.lotto-quick');
  expect(sent).toEqual(['lottoBuyTicket 3,9', 'lottoQuickPick']);
});

test('no second spin is bought while the first may still be answered', () => {
  LuckySpinData.updateState(WHEEL);
  ui.luckySpinDialog();
  click('.lspin-buy');
  // A state alone doesn't count as the answer to a paid spin, so the next click buys nothing.
  LuckySpinData.updateState(WHEEL);
  click('.lspin-buy');
  vi.advanceTimersByTime(SPIN_PATIENCE_MS);
  click('.lspin-buy');
  // Once the patience has run out the window asks for the state again instead of buying; only
  // after that state arrives does a click buy.
  expect(sent.splice(0)).toEqual(['luckySpinRequestState', 'luckySpinPaid', 'luckySpinRequestState']);
  LuckySpinData.updateState(WHEEL);
  click('.lspin-buy');
  expect(sent).toEqual(['luckySpinPaid']);
});

// The wait for an answer must outlive the window: the second one asks for the state, but its click
// sends no purchase.
test('nor is one bought from a window that was opened anew meanwhile', () => {
  LuckySpinData.updateState(WHEEL);
  const first = ui.luckySpinDialog();
  click('.lspin-buy');
  LuckySpinData.updateState(WHEEL);
  first.close();
  ui.luckySpinDialog();
  click('.lspin-buy');
  expect(sent).toEqual(['luckySpinRequestState', 'luckySpinPaid', 'luckySpinRequestState']);
});

test('a turning wheel keeps its wedges until it stands', () => {
  LuckySpinData.updateState(WHEEL);
  ui.luckySpinDialog();
  LuckySpinData.applyResult(TURN);
  // The new state has three prizes while the wheel still turns with two.
  LuckySpinData.updateState({ ...WHEEL, prizes: [money(1), money(2, 1), money(3, 2)] });
  vi.advanceTimersByTime(4000);
  expect(texts('.lspin-status, .lspin-label-value')).toEqual(['Spinning...', '5', '9']);
  vi.advanceTimersByTime(300);
  // The wedges now come from the later state, but the prize shown is still that of the turn.
  expect(texts('.lspin-label-value, .won, .lspin-result-prize')).toEqual(['1', '2', '3', '9 zivev']);
});

// Target plus heading is a whole number of turns: 2104.5 + 55.5 = 2160, six turns, and 4264.5 +
// 55.5 = 4320, twelve. The second row starts where the first ended and still goes forward.
test.each([
  [0, 55.5, 2104.5],
  [2104.5, 55.5, 4264.5],
  [0, 180, 1980],
])('from %d degrees the wheel brings %d to the pointer at %d', (from, heading, to) => {
  expect(landingAngle(from, heading)).toBe(to);
});

// Amounts are shortened by size: 1450 keeps one decimal, while 9999 rounds up to 10K. For items
// the count leaves the label and gets its own line, with "PC" for a single one.
test.each([
  [money(0), 'TRY AGAIN', 'TOMORROW'],
  [money(1450), '1.5K', 'ZIVEV'],
  [money(9999), '10K', 'ZIVEV'],
  [money(12_345_678), '12M', 'ZIVEV'],
  [{ ...money(200), itemType: 10, label: '200 pcs Pots' }, '200 PCS', 'POTS'],
  [{ ...money(1), itemType: 10, label: '1 Xylophone' }, '1 PC', 'XYLOPHONE'],
])('the card of %o reads %s %s', (prize, ...lines) => {
  expect(wheelCopy(prize)).toEqual(lines);
});

test('the machine takes no pull that cannot be paid, and no other currency in a spin', () => {
  SlotMachineData.setState(MACHINE);
  ui.slotMachineDialog();
  // The diamond spin is refused, the one for reward points goes out, and the last two clicks come
  // while it is unanswered: they neither send nor change the price tag.
  click('.slot-pay-dp', '.slot-lever-hit', '.slot-pay-rp', '.slot-spin-hit', '.slot-pay-dp', '.slot-lever-hit');
  expect(sent.slice(1)).toEqual([
    'chat [Slot Machine] Not enough Diamonds for a spin.',
    `slotMachineSpin 0 ${SlotMachineData.nonce}`,
  ]);
  expect(texts('.slot-cost-tag')).toEqual(['10 RP']);
});

test('a pair lights its faces, the next pull ends the show, and closing lets the held line through', () => {
  SlotMachineData.setState(MACHINE);
  const machine = ui.slotMachineDialog();
  SlotMachineData.setResult(PULL);
  vi.advanceTimersByTime(2400);
  // The reels are 0, 1, 0, so the first and last faces light up.
  expect(all('.slot-face').map(({ classList }) => classList.contains('win'))).toEqual([true, false, true]);
  click('.slot-spin-hit');
  expect(all('.win, .shown, .slot-spark')).toEqual([]);

  // The first two reels agree, so one reel is still held in suspense after 3000 ms and the line
  // waits.
  SlotMachineData.setResult({ ...PULL, reels: [0, 0, 1] });
  const line = vi.fn();
  SlotMachineData.whenRevealed(line);
  vi.advanceTimersByTime(3000);
  expect([all('.anticipate').length, line.mock.calls.length]).toEqual([1, 0]);
  machine.close();
  expect(line).toHaveBeenCalledOnce();
});
