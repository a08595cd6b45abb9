/*
 * Puts a fresh local player on a test stage and checks what it works out by itself: its load and
 * the walk that this forces, its run speed under statuses, its abilities by code and the grades it
 * shows. `hold` fills the bag, but the load takes effect only through `updateWeight`, which
 * `carry` calls after it. The server is a set of mocks, so a stance changes only by the player's
 * own guess or by a direct `setWalking`.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { COSTUMESLOT, INVEQUIPIDX, ITEMLOC, ITEMTYPE, VISEQUIPIDX } from '../constants/items';
import { ABILTYPE } from '../gamedata/character/ABILTYPE';
import '../gamedata/models.list';
import { SKILL_ACTION_TYPE } from '../gamedata/skills/skillRules';
import { serveTables } from '../gamedata/testing/serveTables';
import type { PlacedItem } from '../net/packets/values/slotUpdates';
import { Int64 } from '../types/Int64';
import { MyCharacter } from './MyCharacter';
import { makePlayerModels } from './playerModels';
import { NotingPawn, openStage } from './testing/stage';
import { wornGrades } from './wornGrades';

let stage: ReturnType<typeof openStage>;
let player: MyCharacter;

/** It can carry 1330. */
beforeEach(() => {
  // The grace for a stated run speed is measured by the clock, which the speed test moves by hand.
  vi.useFakeTimers();
  stage = openStage();
  const passive = { TYPE: SKILL_ACTION_TYPE.ACTION_PASSIVE, BUFF_STAT1: 25, BUFF_VALUE1: 300 };
  serveTables({
    items: Object.fromEntries(
      [ITEMTYPE.USE, ITEMTYPE.ARMOR, ITEMTYPE.QUEST].map((type) => [type, { 1: { WEIGHT: 2 } }]),
    ),
    skills: { 1: { ...passive, BUFF_STAT2: 58, BUFF_PERCENT2: 10 } },
  });
  player = Object.assign(new MyCharacter(), { level: 10, job: 211, pawn: new NotingPawn() });
  makePlayerModels(player);
  player.stats.str = 30;
});
afterEach(() => {
  vi.useRealTimers();
});

const hold = (...items: Partial<PlacedItem>[]) => {
  player.inventory.setItems(
    items.map((item, slotNo) => ({ location: ITEMLOC.INVENTORY, slotNo, itemNo: 1, ...item }) as PlacedItem),
  );
};

describe('the load', () => {
  function carry(weight: number): void {
    // One piece weighs 2, so half the weight is the count.
    hold({ itemType: ITEMTYPE.USE, quantity: weight / 2 });
    player.updateWeight();
  }

  test('stacks weigh by their count, gear once, quest items and the unknown nothing; passives raise the capacity', () => {
    const { USE, ARMOR, QUEST } = ITEMTYPE;
    hold(...[USE, ARMOR, QUEST].map((itemType) => ({ itemType, quantity: 20 })), { itemType: USE, itemNo: 99 });
    // The stack weighs 20 × 2 and the armour 2, which makes 42.
    expect([player.getCarryWeight(), player.getMaxWeight()]).toEqual([42, 1330]);
    player.skills.updateSkill(0, 1);
    // The flat 300 goes in before the percentage: (1330 + 300) × 1.1 = 1793. The other way round
    // it would be 1763.
    expect(player.getMaxWeight()).toBe(1793);
  });

  test('above 100 % the player walks, is refused running, and runs again once it is lighter', () => {
    const { sendWeight, toggleRun } = stage.server;
    // 1332 still comes to 100 %, so it is neither reported again nor too much; 1344 comes to 101
    // %.
    for (const weight of [1330, 1332, 1344]) carry(weight);
    expect([sendWeight.mock.calls.flat(), player.moveSpeed, player.toggleWalk()]).toEqual([[100, 101], 200, false]);
    expect(sendWeight.mock.invocationCallOrder[1]).toBeLessThan(toggleRun.mock.invocationCallOrder[0]);
    carry(1000);
    // One toggle was for the forced walk and one for the release; the refused press sent none.
    expect([player.walking, toggleRun.mock.calls.length]).toEqual([false, 2]);
    expect(stage.chat.system.mock.calls.flat()).toEqual([
      expect.stringContaining('(101%)'),
      'You are no longer overloaded.',
    ]);
  });

  test('who chose to walk goes on walking', () => {
    // The press notes the wish to walk and sends the only toggle; `setWalking` then plays the
    // server's answer.
    player.toggleWalk();
    player.setWalking(true);
    for (const weight of [2000, 100]) carry(weight);
    expect([player.walking, stage.server.toggleRun.mock.calls.length]).toEqual([true, 1]);
  });

  test.each([
    ['driving', () => player.emit('driving_changed')],
    ['myShopOpen', () => player.updateWeight()],
  ] as const)('the walk waits until %s has ended', (field, tell) => {
    player[field] = true;
    carry(2000);
    expect([player.overweight, player.walking]).toEqual([true, false]);
    player[field] = false;
    // The load has not changed, yet either way the stance is tried again: driving by its event,
    // the stall by the next weighing.
    tell();
    expect(player.walking).toBe(true);
  });
});

test("the server's run speed follows the statuses, but for one that it has counted already", () => {
  const haste = (percent: number) => {
    player.ingStatus.getMoveSpeedDelta = (base) => Math.floor((base * percent) / 100);
    player.refreshMoveSpeedForStatus();
    return player.moveSpeed;
  };
  player.setServerMoveSpeed(660);
  vi.advanceTimersByTime(499);
  // Within 500 ms the 660 is taken to include the new status, so 66 of it are put down to haste
  // and nothing is added.
  expect(haste(10)).toBe(660);
  player.setWalking(true);
  expect(haste(10)).toBe(200);
  player.setWalking(false);
  vi.advanceTimersByTime(1);
  // The grace is over at 500 ms, so the base stays 660 - 66 = 594. 20 % adds 118, rounded down,
  // and a loss beyond the whole speed stops at 1.
  expect([haste(0), haste(20), haste(-200)]).toEqual([594, 712, 1]);
});

test('abilities are answered by their code, money beyond 32 bits too', () => {
  Object.assign(player, { unionPoints: [5, 6], unionTokens: 7, birthStone: 3 });
  player.inventory.setMoney(new Int64(1, 1));
  const codes = [82, 85, 86, 87, ABILTYPE.BIRTH, ABILTYPE.LEVEL, ABILTYPE.MONEY];
  expect(codes.map((code) => player.getAbilityValue(code))).toEqual([6, 0, 7, 0, 3, 10, 2 ** 32 + 1]);
  // Two of the codes answer 0, but only one of them may warn.
  expect(stage.warn).toHaveBeenCalledOnce();
});

test('a full set gives the body its grade, before costume and armour', () => {
  hold(
    { location: ITEMLOC.EQUIPPED_EQUIP, slotNo: INVEQUIPIDX.ARMOR, refine: 0x10 },
    { location: ITEMLOC.EQUIPPED_COSTUME, slotNo: COSTUMESLOT.ARMOR, refine: 0x20 },
    { location: ITEMLOC.EQUIPPED_COSTUME, slotNo: COSTUMESLOT.SET, refine: 0x35 },
    { location: ITEMLOC.EQUIPPED_EQUIP, slotNo: INVEQUIPIDX.WEAPON, refine: 30 << 4 },
  );
  // The grade is what stands above the low four bits of `refine`: 0x35 gives 3, which beats the
  // costume's 2 and the armour's 1.
  expect(wornGrades(player.inventory)).toMatchObject({
    [VISEQUIPIDX.ARMOR]: 3,
    [VISEQUIPIDX.WEAPON]: 30,
    [VISEQUIPIDX.BACK]: 0,
  });
});
