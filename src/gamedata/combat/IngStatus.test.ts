/*
 * Follows statuses from the skill or the server flags that bring them to what they cause: the list
 * of active ones, the change of pace and the aura on the owner's body. Small served tables supply
 * the statuses and skills. Effect loading is replaced by a queue, so a test decides when an effect
 * arrives, and can let the status end first. The clock is fixed, which makes end times exact.
 */
import { Object3D } from 'three';
import { beforeEach, expect, test, vi } from 'vitest';
import { Effect } from '../../effects/Effect';
import { Int64 } from '../../types/Int64';
import { serveTables } from '../testing/serveTables';
import { IngStatus } from './IngStatus';
import { FLAG_ING, ING } from './statusFlags';

const AURA = 6;

/** The rows that stand for a status by themselves are those of the usual table. */
const STATUSES = {
  7: { NAME: 'Nettle Sting', TYPE: ING.POISONED, IS_DEBUFF: 1, ICON: 2 },
  9: { NAME: 'Adder Venom', TYPE: ING.POISONED, IS_DEBUFF: 1, ICON: 2 },
  14: { NAME: 'Fleet Foot', TYPE: ING.INC_MOV_SPEED, IS_DEBUFF: 0, ICON: 5 },
  15: { NAME: 'Mired', TYPE: ING.DEC_MOV_SPEED, IS_DEBUFF: 1, ICON: 6 },
  20: { NAME: 'Thick Hide', TYPE: ING.INC_DEFENSE, IS_DEBUFF: 0, ICON: 11, EFFECT: AURA },
  21: { NAME: 'Nothing known', TYPE: 99 },
};
/**
 * In each group the first cell is the status row and the second the stat it moves; then come a
 * flat amount and a percentage.
 */
const SKILLS = {
  /** Speed, then defence, then poison. */
  1: { DURATION: 30, BUFF_STATUS1: [14, 23, '', 10], BUFF_STATUS2: [20, 19, 12, 0], BUFF_STATUS3: [9, 16, 5, 5] },
  2: { BUFF_STATUS1: [15, 23, 30, ''], BUFF_STATUS2: [21, 1, 1, 1], BUFF_STATUS3: [500, 1, 1, 1] },
  /** A row that moves the speed by another stat's number changes nothing here. */
  3: { DURATION: 5, BUFF_STATUS1: [14, 52, 90, 90] },
};

/**
 * One entry for each effect asked for; calling it delivers the effect, and the length tells how
 * many loads were started.
 */
let loads: (() => Effect)[];

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 });
  serveTables({ statuses: STATUSES, skills: SKILLS });
  loads = [];
  const loadEffectByIdx = (row: number, callback: (effect: Effect) => void) => {
    expect(row).toBe(AURA);
    loads.push(() => {
      const effect = new Effect();
      callback(effect);
      return effect;
    });
  };
  vi.stubGlobal('EffectManager', { loadEffectByIdx });
});

const names = (status: IngStatus) => status.getActiveStatuses().map(({ name }) => name);

test('only the effects that landed show, buffs first, until the server clears them', () => {
  const status = new IngStatus();
  const changed = vi.fn();
  status.on('changed', changed);
  // The mask has a bit for each group: 5 lets speed and poison land but not defence. With 30
  // seconds from 1,000,000, both end at 1,030,000.
  status.applySkill(1, 5);
  expect(status.getActiveStatuses()).toEqual([
    { ing: ING.INC_MOV_SPEED, rowIdx: 14, name: 'Fleet Foot', iconIdx: 5, isDebuff: false, endTime: 1_030_000 },
    { ing: ING.POISONED, rowIdx: 9, name: 'Adder Venom', iconIdx: 2, isDebuff: true, endTime: 1_030_000 },
  ]);
  // A skill without a row changes nothing and so must not emit `changed` either.
  status.applySkill(77, 7);
  expect(changed).toHaveBeenCalledOnce();

  // The end time is for showing only.
  vi.advanceTimersByTime(60_000);
  // The 30 seconds are long over, yet poison stays because its flag is still set, while speed goes
  // for want of one.
  status.setServerFlags(FLAG_ING.POISONED.lo);
  expect(names(status)).toEqual(['Adder Venom']);
  status.setServerFlags(0);
  expect([names(status), status.hasFlag(FLAG_ING.POISONED)]).toEqual([[], false]);
});

test('what comes with a spawn has no end, and poison goes by two bits', () => {
  // Either bit alone has to show poison. Flags name no skill, so the status gets its usual row 7
  // and not row 9, which skill 1 brings.
  for (const bits of [0x8, 0x4]) {
    const [poison] = new IngStatus(null, new Int64(bits)).getActiveStatuses();
    expect([poison.name, poison.endTime]).toEqual(['Nettle Sting', 0]);
  }
});

test('statuses change the pace', () => {
  const status = new IngStatus();
  status.applySkill(1, 1);
  // Ten percent of 425 is 42.5, cut to 42; ten percent of 5 would be cut to 0, but a change is at
  // least 1.
  expect([425, 50, 5].map((base) => status.getMoveSpeedDelta(base))).toEqual([42, 5, 1]);
  status.applySkill(2, 7);
  // The flat 30 of Mired comes off the 42. The row of unknown type and the row 500 that isn't
  // there add nothing.
  expect(status.getMoveSpeedDelta(425)).toBe(12);
  status.applySkill(3, 1);
  // Skill 3 brings Fleet Foot again and takes the place of the earlier 42. Its own number belongs
  // to another stat, so only the -30 is left.
  expect(status.getMoveSpeedDelta(425)).toBe(-30);
});

test('an aura hangs around its owner for as long as the status lasts', () => {
  const root = new Object3D();
  const status = new IngStatus(root);
  status.applySkill(1, 2);
  // A repeated call while the effect is still loading must not ask for it twice.
  status.onStatusChange();
  expect(loads).toHaveLength(1);
  const aura = loads[0]();
  expect([root.children, aura.isPlaying]).toEqual([[aura.rootObj, aura.rootObj2], true]);

  // A body that is made anew takes it over.
  const body = new Object3D();
  status.setRootObj(body);
  // The old aura is stopped and taken off, and a second one is loaded for the new body.
  expect([root.children, aura.isPlaying, loads.length]).toEqual([[], false, 2]);
  loads[1]();
  expect(body.children).toHaveLength(2);
  status.setServerFlags(0);
  expect(body.children).toEqual([]);

  // One that arrives too late is not shown, one that ends by itself not repeated.
  status.applySkill(1, 2);
  status.setServerFlags(0);
  expect(loads[2]().isPlaying).toBe(false);
  status.applySkill(1, 2);
  // Once finished, the aura is gone from the body, and the status that still lasts must not load
  // it again.
  loads[3]().emit('finish');
  status.onStatusChange();
  expect([body.children, loads.length]).toEqual([[], 4]);

  // Without a body to hang it on, the status loads no aura, so the count stays at 4.
  new IngStatus(null, FLAG_ING.INC_DEFENSE);
  expect(loads).toHaveLength(4);
});
