/*
 * Runs the real `Targeting`, `Following` and `AutoAttack` together in a meadow where the tests
 * decide how much time passes. They place monsters, players and villagers along the x axis, give
 * orders, and mostly compare the attack requests sent, each read as the x of its victim. The three
 * share the globals that `meadow()` provides, so it comes first in the setup. The player's
 * commands stand still unless a test restores `update`, which those about walking need.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { npcRange } from '#src/gui/npcRange';
import { SkillToSelfCmd } from '#src/objects/commands/SkillToSelfCmd';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { Following } from '../Following';
import { type Meadow, meadow, stun } from '../testing/meadow';
import { AutoAttack } from './AutoAttack';
import { Targeting } from './Targeting';

let land: Meadow;
let targeting: Targeting;
let auto: AutoAttack;
let shown: ZoneObject | null;
let following: Following;
let stall: object | null;
beforeEach(() => {
  land = meadow();
  stall = null;
  // Nobody has gone up to anybody for this one.
  const rankings = { backAction: 'close', isVisible: () => true };
  // `findDialog` ignores which window is asked for, so one `stall` stands for any shop. The
  // rankings are visible throughout and must not pass for an NPC's service, or Auto would wait on
  // them.
  vi.stubGlobal('ui', { ...npcRange, _dialogs: [rankings], NpcChatDialog: class {}, findDialog: () => stall });
  targeting = new Targeting((target) => {
    shown = target;
  });
  following = new Following();
  auto = new AutoAttack(targeting, following);
  // The orders are what counts here, not how they are carried out.
  vi.spyOn(land.player, 'update').mockReturnValue();
});
afterEach(() => vi.restoreAllMocks());
const pass = (ms: number) => land.pass(ms, (now) => auto.update(now));
/** By how far east each stands. */
const attacked = () => land.requests('attackObj').map(([idx]) => GZM.findByServerObjectIdx(idx as number)!.position.x);

test('Target goes outward through those in range, and one alone is selected', () => {
  const all = [8, 3, 31, 5].map((x) => land.monster(x));
  land.monster(1, { isDead: true });
  // At 31 it lies beyond the search range of 30 and is no candidate. Its index is -1, so the first
  // step lands on (-1 + 1) % 3 = 0, the nearest.
  targeting.set(all[2]);
  for (const x of [3, 5, 8, 3]) {
    targeting.cycle();
    expect(
      [shown, land.player.target?.object, ...all.filter((each) => each.selected)].map((each) => each?.position.x),
    ).toEqual([x, x, x]);
  }
  expect(land.sent).toEqual([]);
});

test('Attack takes the nearest in place of a dead target; with none it blips and lets go', () => {
  const blip = vi.spyOn(SoundEvents, 'ui');
  targeting.set(land.monster(1, { isDead: true }));
  const wolf = land.monster(9);
  auto.attackByHand();
  wolf.isDead = true;
  auto.attackByHand();
  expect([attacked(), blip.mock.calls.length, shown, land.player.target]).toEqual([[9], 1, null, null]);
});

test('Auto waits in silence, orders one attack for each monster, and lets a cast play out', () => {
  auto.switch(true);
  pass(1000);
  const [first] = [land.monster(4), land.monster(7)];
  pass(2000);
  first.isDead = true;
  land.player.nextCmd = new SkillToSelfCmd(land.player, []);
  pass(2000);
  expect(attacked()).toEqual([4]);
  land.player.nextCmd = null;
  // `update` returns on a cast before it notes a look, so the last look is long past, and the
  // first frame without the cast may attack.
  pass(50);
  expect([attacked(), land.said]).toEqual([[4, 7], []]);
});

test('Auto goes on when the clock is set back, also from a villager who says nothing', () => {
  auto.switch(true);
  targeting.set(land.monster(1, { type: 'npc' }));
  pass(2000);
  // The last look and the errand's last sighting now lie three hours ahead. If `isWithin` took
  // them for recent, Auto would stand still until the clock had caught up.
  vi.setSystemTime(Date.now() - 3 * 3_600_000);
  land.monster(4);
  pass(500);
  expect(attacked()).toEqual([4]);
});

test('Auto passes over players, summons, and a boss that the gate would refuse', () => {
  vi.spyOn(GC, 'canAttackObj').mockImplementation((object) => object !== MC);
  vi.spyOn(BossHunt, 'canAttackAtLevel').mockImplementation(({ isBoss }) => !isBoss);
  targeting.set(land.other(1));
  land.monster(2, { isSummon: true });
  land.monster(3, { isBoss: true });
  land.monster(20);
  auto.switch(true);
  expect(attacked()).toEqual([20]);
});

test('after a stun Auto takes up the fight that it broke off', () => {
  land.monster(4);
  auto.switch(true);
  stun(land.player, 1000);
  // During the stun `update` marks the held monster as spared. Without the mark it could still
  // pass for one being fought, and no second order would follow.
  pass(5000);
  expect(attacked()).toEqual([4, 4]);
});

test.each<[string, () => unknown, () => unknown]>([
  ['stunned', () => stun(land.player, 1000), () => pass(2000)],
  ['mounted', () => Object.assign(land.player, { mountNpcId: 9 }), () => Object.assign(land.player, { mountNpcId: 0 })],
])('switched on while %s, Auto says so once, and attacks afterwards', (_, begin, end) => {
  land.monster(4);
  begin();
  auto.switch(true);
  pass(3000);
  // The one message comes from `switch`, which tries the attack without asking `autoStandsBy`; the
  // updates after it ask first and stay silent.
  expect([attacked(), land.said.length]).toEqual([[], 1]);
  end();
  pass(2000);
  expect(attacked()).toEqual([4]);
});

test.each<[string, x: number, act: () => unknown, attacks: number]>([
  ['a push of the stick', 4, () => GC.moveTo(1, 0), 2],
  ['a run too far away', 29, () => GC.moveTo(-9, 0), 1],
  ['a rest', 4, () => land.player._sit(), 1],
])('after %s, through with it, Auto fights on if its prey is near', (_, x, act, attacks) => {
  vi.mocked(land.player.update).mockRestore();
  // A reach of 40 covers the prey at 4 and at 29 without a walk. The run to -9 leaves the latter
  // 38 metres away, past the search range of 30, so `#hasLeft` is false and no new order comes.
  vi.spyOn(land.player.stats, 'getAttackDistance').mockReturnValue(40);
  land.monster(x);
  auto.switch(true);
  pass(500);
  land.player._dropCommands();
  act();
  pass(4000);
  expect(attacked()).toEqual(Array(attacks).fill(x));
});

test('a walk of the player is finished first, and so is what it leads to', () => {
  vi.mocked(land.player.update).mockRestore();
  vi.spyOn(land.player.stats, 'getAttackDistance').mockReturnValue(40);
  land.monster(14);
  auto.switch(true);
  targeting.clear();
  GC.moveTo(-9, 0);
  pass(1500);
  expect(attacked()).toEqual([14]);
  pass(1500);
  expect(attacked()).toEqual([14, 14]);

  const villager = land.monster(-12, { type: 'npc' });
  const keeper = land.other(-12, { vending: true });
  const talk = () => ui.watchNpcRange(villager, () => {});
  const browse = () => {
    stall = {};
    return () => (stall = null);
  };
  let attacks = 2;
  for (const [host, open, greeting] of [
    [villager, talk, 1000],
    [villager, talk, 0],
    [keeper, browse, 1000],
  ] as const) {
    let close: () => void = () => {};
    targeting.set(host);
    // A greeting of 1000 ms stays within the 1500 that an errand allows between arrival and
    // window; a longer one would let Auto attack first.
    GC.moveToObj(host)!.on('finish', () => setTimeout(() => (close = open()), greeting));
    pass(9000);
    expect(attacked()).toHaveLength(attacks);
    close();
    // The host is still the target, so Auto holds back for another 1500 ms in case a second window
    // follows.
    pass(3000);
    expect(attacked()).toHaveLength(++attacks);
  }
});

test.each<[string, begin: () => unknown]>([
  ['follows somebody', () => following.start(land.other(90))],
  ['has selected their own figure', () => targeting.set(land.player)],
  ['has selected a villager who says nothing', () => targeting.set(land.monster(1, { type: 'npc' }))],
])('who %s is no less served by Auto', (_, begin) => {
  vi.mocked(land.player.update).mockRestore();
  auto.switch(true);
  begin();
  land.pass(500, (now) => following.update(now));
  land.monster(20);
  pass(3000);
  expect(attacked()).toEqual([20]);
});

test('what was only selected is left alone', () => {
  auto.switch(true);
  targeting.set(land.monster(4));
  // `#foe` is taken from an attack order, and this monster never had one, so `#hasLeft` is false
  // and `update` stops there.
  pass(2000);
  expect(attacked()).toEqual([]);
});

test('among rivals Auto stands by: a click and the Attack button reach them, and no boar', () => {
  const rival = land.other(5);
  vi.spyOn(GC, 'canAttackObj').mockImplementation((object) => object !== MC);
  auto.switch(true);
  land.monster(4);
  expect(auto.retargets(rival)).toBe(true);
  const duel = vi.spyOn(Duel, 'isActive').mockReturnValue(true);
  expect(auto.retargets(rival)).toBe(false);
  targeting.set(rival);
  pass(2000);
  auto.attackByHand();
  // The 4 comes from the first `retargets`, which went for the monster in the rival's place; the 5
  // comes from the button.
  expect(attacked()).toEqual([4, 5]);
  duel.mockReturnValue(false);
  pass(1000);
  expect(attacked()).toEqual([4, 5, 4]);
});

test('a corpse that has vanished is no target, and does not make one of the next monster under its index', () => {
  const corpse = land.monster(4, { isDead: true });
  targeting.set(corpse);
  targeting.dropIfUnseen();
  expect(shown).toBe(corpse);
  GZM.removeObject(corpse);
  // Under the reused index the corpse's `ref` leads to the newcomer. `dropIfUnseen` compares the
  // two objects, not their indexes, and so notices.
  land.monster(25, { serverObjectIdx: corpse.serverObjectIdx });
  targeting.dropIfUnseen();
  expect([shown, land.player.target]).toEqual([null, null]);
});
