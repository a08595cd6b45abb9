/*
 * Checks the HUD readouts against a real document. Each test builds its windows around a fresh
 * sample player, alters the player or emits one of its events, and then reads texts and classes
 * back from the page. The clock is faked, so countdowns and polling move only when a test advances
 * them. Windows left open are closed after each test through `ui._dialogs`, while the health layer
 * is closed by the test that makes it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ITEMLOC, ITEMTYPE } from '#src/constants/items';
import { ACTIONS } from '#src/gui/hud/ACTIONS';
import { samplePlayer } from '#src/gui/testing/samplePlayer';
import { setTemplate } from '#src/gui/testing/windowSystem';
import type { PlacedItem } from '#src/net/packets/values/slotUpdates';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { EventEmitter } from '#src/util/EventEmitter';
import { BuffBarDialog } from './BuffBarDialog';
import { CharacterStatusDialog } from './CharacterStatusDialog';
import { CurrencyBarDialog } from './CurrencyBarDialog';
import { ExpBarDialog } from './ExpBarDialog';
import { GearWarningDialog } from './GearWarningDialog';
import { LowHealthWarning } from './LowHealthWarning';

const MARKUP = import.meta.glob<string>('./*.html', { query: '?raw', import: 'default', eager: true });
let player: MyCharacter;

beforeEach(() => {
  // Templates are registered under the bare file name, without folder or extension, before any
  // window is built.
  for (const [path, html] of Object.entries(MARKUP)) setTemplate(path.match(/(\w+)\.html/)![1], html);
  ui.applyLayoutClass();
  document.body.append(ui._element);
  // Just these three are faked; `setTimeout` keeps running in real time.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  globalThis.MC = null;
  player = samplePlayer();
});

afterEach(() => {
  // A copy, because closing a window takes it out of the list being walked.
  for (const dialog of ui._dialogs.slice()) dialog.close();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const texts = (selector: string) => [...document.querySelectorAll(selector)].map(({ textContent }) => textContent);
const has = (selector: string) => document.querySelector(selector) !== null;

function change(fields: Partial<MyCharacter>): void {
  // `Object.assign` returns the player itself, so the new fields are in place before `changed`
  // tells the readouts.
  Object.assign(player, fields).changed();
}

// The two signs differ at the edges: at 15 of 100 the gauge already pulses but the edges stay
// clear, and at 0 the gauge still pulses while the edges do not bleed. A maximum of 0 sets off
// neither.
test.each([
  [25, 100, false, false],
  [15, 100, true, false],
  [14, 100, true, true],
  [0, 100, true, false],
  [5, 0, false, false],
])('at %i of %i health the gauge pulses: %s; the edges are red: %s', (hp, maxHp, pulses, bleeds) => {
  vi.spyOn(player.stats, 'getMaxHp').mockReturnValue(maxHp);
  new CharacterStatusDialog(player);
  const warning = new LowHealthWarning(player);
  change({ hp });
  expect([has('.low-health'), has('.bleeding')]).toEqual([pulses, bleeds]);
  warning.close();
});

test('the card names a job without a row, and tells a driver of fuel instead of weight', () => {
  new CharacterStatusDialog(player);
  change({ job: 123, level: 10, overweight: true, weightPct: 104 });
  expect([texts('.cs-job, .cs-weight'), has('.job-soldier')]).toEqual([
    ['Class 123', 'Overloaded 104% -- walk only'],
    true,
  ]);
  vi.spyOn(player.inventory, 'getCartFuel').mockReturnValue(10);
  // `overweight` is still true on the player here, yet its class must give way to the fuel warning
  // while driving.
  Object.assign(player, { driving: true }).emit('driving_changed');
  expect([has('.overweight'), has('.driving-cart.low-fuel')]).toEqual([false, true]);
});

test('a status waits for the server, a medal goes by the clock, and the lane closes with the bar', () => {
  const status = { ing: 1, rowIdx: 1, name: 'Slow', iconIdx: 1, isDebuff: true, endTime: Date.now() + 9000 };
  // The second status has an end time of 0 and is expected to show an empty time, not a countdown.
  vi.spyOn(player.ingStatus, 'getActiveStatuses').mockReturnValue([status, { ...status, endTime: 0 }]);
  new CharacterStatusDialog(player);
  const bar = new BuffBarDialog(player);
  for (const [action, seconds] of [
    [7, 3600],
    [4, 119],
    [5, -1],
    [1, 50],
  ]) {
    player.medals.setExpiry(action, Date.now() + 1000 * seconds);
  }
  // Four medals are set but two show: the one that ended a second ago and the one for action 1 get
  // no time.
  expect([texts('.time'), has('.has-buffs')]).toEqual([['9s', '', '1m', '1h'], true]);
  // After 119 seconds the hour has 3481 seconds left, which reads 58m. The medal of 119 seconds is
  // gone, but the status that ran out stays at 0s, as the server has not withdrawn it.
  vi.advanceTimersByTime(119_000);
  expect([texts('.time'), texts('.expiring')]).toEqual([['0s', '', '58m'], ['0s']]);
  bar.close();
  expect(has('.has-buffs')).toBe(false);
});

test('an effect that is soon over neither opens the lane nor closes it', () => {
  const statuses = vi.spyOn(player.ingStatus, 'getActiveStatuses').mockReturnValue([]);
  new CharacterStatusDialog(player);
  new BuffBarDialog(player);
  const opensFor = (...seconds: number[]) => {
    const status = { ing: 1, rowIdx: 1, name: 'Slow', iconIdx: 1, isDebuff: true };
    statuses.mockReturnValue(seconds.map((each) => ({ ...status, endTime: Date.now() + 1000 * each })));
    player.ingStatus.emit('changed');
    return has('.has-buffs');
  };
  // The calls build on each other: 2 seconds alone does not open the lane, 9 seconds does, the
  // next 2 seconds keep it open, and only an empty list closes it.
  expect([opensFor(2), opensFor(), opensFor(2, 9), opensFor(2), opensFor()]).toEqual([false, false, true, true, false]);
});

test('each balance of the account is unknown until it was stated, and the catalogue is asked for once', () => {
  const itemMallCatalog = vi.fn();
  vi.stubGlobal('netGame', { itemMallCatalog });
  Object.assign(ui, { ACHIEVEMENTS_ENABLED: true, itemMallLevelOk: () => true });
  // Supplies an empty action only if none is registered yet.
  ACTIONS['toggle-item-mall'] ??= { run() {} };
  const itemMall = Object.assign(new EventEmitter(), { points: 0, rewardPoints: 0 });
  new CurrencyBarDialog(Object.assign(player, { itemMall }));
  expect(texts('.chip .label')).toEqual(['0', '--', '--']);
  // `points` was 0 all along; the flag alone turns its label from -- to 0, while the reward points
  // stay unknown.
  Object.assign(itemMall, { pointsKnown: true }).emit('changed');
  player.inventory.setMoney(950);
  expect([texts('.chip .label'), itemMallCatalog.mock.calls.length]).toEqual([['950', '0', '--'], 1]);
});

test('the band turns to the Legend level, and shows a ping only of a message that was answered', () => {
  // No `lastPong` at first, so the ping's label has to be empty.
  const line: { lastPing: number; lastPong?: number } = { lastPing: Date.now() - 700 };
  vi.stubGlobal('__tbSocketIo', line);
  new ExpBarDialog(player);
  // A need of 0 stands for an unknown goal: the share reads 0.0% and the total a question mark.
  change({ legend: { level: 3, total: 9, into: 5, need: 0 } });
  expect(texts('.xs-percent, .xs-absolute, .xs-level, .xs-ping')).toEqual(['0.0%', '5 / ?', 'Legend Lv.3', '']);
  // The expected figures follow a smoothed value that moves 30% of the way to each new sample:
  // 100, then 100 + 0.3 * 100 = 130, then 130 + 0.3 * 70 = 151. The sample of 10,000 leaves 130 as
  // it was.
  const shown = [100, 200, 10_000, 200].map((ms) => {
    line.lastPong = line.lastPing + ms;
    vi.advanceTimersByTime(1000);
    return texts('.xs-ping')[0];
  });
  expect([shown, has('.xs-ping.warn')]).toEqual([['Ping 100ms', 'Ping 130ms', 'Ping 130ms', 'Ping 151ms'], true]);
});

test('worn gear is announced once for each band, and again after it was mended', () => {
  const said = vi.spyOn(GCM, 'system').mockImplementation((() => {}) as never);
  const helmet = { itemType: ITEMTYPE.HELMET, itemNo: 4, location: ITEMLOC.EQUIPPED_EQUIP, slotNo: 2 };
  // Nearly worn out, but in the bag: it must never add a row or a message.
  const inBag = { ...helmet, location: ITEMLOC.INVENTORY, lifespan: 1 };
  new GearWarningDialog(player.inventory);
  // The row follows each value, the message only a new band: 9 is silent after 10, 0 speaks again,
  // and 99 resets the bands so that the last 10 is announced anew.
  const rows = [11, 10, 9, 0, 99, 10].map((lifespan) => {
    player.inventory.setItems([{ ...helmet, lifespan }, inBag] as PlacedItem[]);
    return texts('.gw-life').join();
  });
  expect(rows).toEqual(['', '10%', '9%', 'WORN OUT', '', '10%']);
  expect(said.mock.calls.map(([line]) => line.match(/down to \d+|worn out/)![0])).toEqual([
    'down to 10',
    'worn out',
    'down to 10',
  ]);
});
