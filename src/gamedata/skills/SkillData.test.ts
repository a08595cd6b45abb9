/*
 * Drives SkillData with a small skill table, a fake clock and stubbed game globals. Server
 * requests and messages to the player land in one shared list, `heard`, which the helpers empty as
 * they read it, so an expectation sees what the latest action caused and in which order. Before a
 * test runs, the player, the skills and the answers of the order gate are built anew; the test
 * then changes them in place and acts again. Time stands still until a test moves it, which makes
 * cooldowns, queued presses and repeated notices exact to the millisecond.
 */
import { Vector3 } from 'three';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ITEMTYPE } from '../../constants/items';
import type { CharObject } from '../../objects/CharObject';
import type { MoCommand } from '../../objects/commands/MoCommand';
import { GORef } from '../../objects/GORef';
import type { MyCharacter } from '../../objects/MyCharacter';
import type { ZoneObject } from '../../objects/ZoneObject';
import { EventEmitter } from '../../util/EventEmitter';
import { PartyData } from '../company/PartyData';
import { serveTables } from '../testing/serveTables';
import { TradeData } from '../trade/TradeData';
import { _mayLootDrop, type GroundItem } from './Pickup';
import { SkillData } from './SkillData';
import { SKILL_ACTION_TYPE } from './skillRules';

/**
 * Values of the TARGET column: a row with MONSTER is handled as an attack, one with PARTY as a
 * friendly skill.
 */
const MONSTER = 4;
const PARTY = 1;
/**
 * The rows are chosen so that casts take different branches. A COOLDOWN of 20 comes out as 4
 * seconds, and the MP_COST of 40 is just what the player has.
 */
const SKILLS = {
  1: { TYPE: SKILL_ACTION_TYPE.ACTION_TARGET_BOUND, TARGET: MONSTER, COOLDOWN: 20, MP_COST: 40 },
  2: { TYPE: SKILL_ACTION_TYPE.ACTION_TARGET_BOUND_DURATION, TARGET: PARTY },
  3: { TYPE: SKILL_ACTION_TYPE.ACTION_SELF_STATE_DURATION },
  4: { TYPE: SKILL_ACTION_TYPE.ACTION_RESURRECTION, TARGET: 9 },
  5: { TYPE: SKILL_ACTION_TYPE.CREATE_WINDOW, CRAFT_ID: 7, LEVEL: 3 },
  6: { TYPE: SKILL_ACTION_TYPE.EMOTION_ACTION, ANI_ACTION_TYPE: 12 },
  7: { TYPE: SKILL_ACTION_TYPE.BASE_ACTION, BASIC_COMMAND: 1 },
  8: { TYPE: SKILL_ACTION_TYPE.ACTION_PASSIVE },
  /** Everything can stand in its way. */
  9: {
    TYPE: SKILL_ACTION_TYPE.ACTION_FIRE_BULLET,
    BASE_IDX: SkillData.ANTI_MAGIC_SHELL_SKILL,
    TARGET: MONSTER,
    SUMMON_NPC: 1,
    REQUIRE_WEAPON1: [231, 271, '', 0, 231],
  },
  10: { TYPE: SKILL_ACTION_TYPE.ACTION_TARGET_BOUND, TARGET: MONSTER, AOE_RANGE: 300 },
  11: { TYPE: SKILL_ACTION_TYPE.ACTION_AREA_TARGET, TARGET: MONSTER },
  12: { TYPE: SKILL_ACTION_TYPE.ACTION_TARGET_BOUND, TARGET: MONSTER, REQUIRE_WEAPON1: 261 },
  /** A party charm that casts whatever is known of skill 20 on everybody around. */
  5557: { TYPE: SKILL_ACTION_TYPE.ACTION_SELF_BOUND, TARGET: PARTY, RANGE: 900, AOE_RANGE: 800, REQUIRE_SKILL1: 20 },
  21: { BASE_IDX: 20, TYPE: SKILL_ACTION_TYPE.ACTION_TARGET_BOUND, TARGET: 0, RANGE: 100, ATTACK_POWER: 33 },
};
/**
 * By item number: 1 is of a type that skill 9 accepts, 2 is not.
 */
const WEAPONS = { 1: { TYPE: 271 }, 2: { TYPE: 211 } };

/**
 * NoInfer keeps `more` from deciding the kind, so the extra fields are checked against the type
 * that was asked for.
 */
const object = <Kind = ZoneObject>(type: string, serverObjectIdx: number, more: Partial<NoInfer<Kind>> = {}) =>
  ({ type, serverObjectIdx, position: new Vector3(), ...more }) as Kind;
/**
 * A real emitter, so that a test can fire `finish` itself.
 */
const doing = (more: Partial<MoCommand> = {}) => Object.assign(new EventEmitter(), more) as MoCommand;
const partyOf = (leaderTag: number, members: { name: string; serverTag: number }[] = []) =>
  Object.assign(new PartyData(), { exists: true, leaderTag, members });

/** Told to the player, and asked of the server, in order. */
let heard: unknown[];
let player: MyCharacter;
let skills: SkillData;
/** The answers of the order gate. */
let gate: Record<
  'canMoveNow' | 'isStunned' | 'isKeepingStall' | 'canUseEventCombat' | 'canAttackBossLevel' | 'canAttackObj',
  boolean
>;

/**
 * The code under test reads `player.target?.object`, hence the wrapper; null clears the selection.
 */
const select = (target: ZoneObject | null) => {
  player.target = target && new GORef(target);
};
/** What comes of using a skill of this row; its slot is the same number. */
const use = (skillIdx: number, options = {}) => {
  // useSkill returns nothing, so its outcome is read from the list, which is emptied for the next
  // call.
  skills.useSkill({ slot: skillIdx, skillIdx }, options);
  return heard.splice(0);
};

beforeEach(() => {
  // Far from zero, so that a last cast time of 0, meaning none yet, lies long in the past.
  vi.useFakeTimers({ now: 1_000_000 });
  serveTables({
    items: { [ITEMTYPE.WEAPON]: WEAPONS, [ITEMTYPE.SHIELD]: { 1: { TYPE: 261 } } },
    skills: SKILLS,
    monsters: { 1: { SUMMON_COST: 30 } },
  });
  heard = [];
  skills = new SkillData();
  const stats = { _getEquipData: () => null } as never;
  // The low half of uniqueTag, 7, is what the owner tag of a drop is compared with. The two
  // automatic skill fields start at 9 so that their reset to -1 by a cast can be seen.
  player = object<MyCharacter>('local', 5, {
    level: 10,
    mp: 40,
    isDead: false,
    mountNpcId: 0,
    backSeatOf: null,
    activeCmd: null,
    nextCmd: null,
    target: null,
    pawn: null,
    stats,
    skills,
    uniqueTag: 0x50007,
    getBackSeatRider: () => null,
    _autoSkillIdx: 9,
    _autoSkillTarget: 9,
  });
  player.party = new PartyData();
  gate = {
    canMoveNow: true,
    isStunned: false,
    isKeepingStall: false,
    canUseEventCombat: true,
    canAttackBossLevel: true,
    canAttackObj: true,
  };
  // Requests are kept as arrays that begin with the method's name, messages as bare strings, so
  // both share one order.
  const record =
    (name: string) =>
    (...values: unknown[]) =>
      void heard.push([name, ...values]);
  const server = 'useSkillOnSelf useSkillOnTarget setMotion toggleSit partyRequest tradeReply pickupItem'.split(' ');
  vi.stubGlobal('netGame', Object.fromEntries(server.map((name) => [name, record(name)])));
  vi.stubGlobal('GCM', { system: (text: string) => heard.push(text) });
  // The flags are looked up at the moment of the call, so a test can change `gate` between two
  // uses.
  vi.stubGlobal('GC', {
    ...Object.fromEntries(Object.keys(gate).map((name) => [name, () => gate[name as keyof typeof gate]])),
    // Called before a cast is sent; it records nothing, to keep the expected lists to the
    // requests.
    standUp() {},
    endRide: record('endRide'),
    offerRide: record('offerRide'),
  });
  vi.stubGlobal('Duel', { isActive: () => false, isFighting: () => false });
  vi.stubGlobal('TugOfWar', { active: false, ARENA_MAP: 87, combatLive: () => false });
  vi.stubGlobal('SeasonEvent', { isHalloweenZombie: () => false, tellNormalOnly: () => heard.push('normal only') });
  // The same map as ARENA_MAP, so setting `TugOfWar.active` is enough to make attacks wait for GO.
  vi.stubGlobal('GZM', { map: { mapIdx: 87 }, objects: { objects: [] } });
  vi.stubGlobal('ui', { craftDialog: record('craftDialog') });
  // The same object as `player`, so a change to one is seen through the other.
  vi.stubGlobal('MC', player);
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

// All obstacles are set up at once and then removed in the order in which SkillData checks them. A
// step passes when the next obstacle answers, so moving a check in useSkill breaks this list.
test('the first thing in the way is told, and each only once those before it are gone', () => {
  skills.startCooldown(9, 4);
  Object.assign(player, { isDead: true, mountNpcId: 3, backSeatOf: object('char', 8), svSummonGauge: 50 });
  Object.assign(gate, { isStunned: true, canUseEventCombat: false, canAttackBossLevel: false, canAttackObj: false });
  player.activeCmd = doing({ isSkillCast: true, castActive: true, castStartedAt: Date.now() });
  // Part 8 is the weapon hand. Item 2 has type 211, while skill 9 asks for 231 or 271.
  player.visParts = Array.from({ length: 10 }, (_, part) => ({ itemNo: part === 8 ? 2 : 0 }));
  TugOfWar.active = true;
  SeasonEvent.isHalloweenZombie = () => true;

  // What is told belongs to the obstacle that is left, not to the one just removed; null stands
  // for a refusal without a word. The gauge holds 50 here: at 30 there are 20 left for a cost of
  // 30, and at 20 the summon just fits.
  const steps: [mend: () => unknown, told: string | null][] = [
    [() => {}, null],
    [() => (Duel.isFighting = () => true), null],
    [() => skills.gates._cooldowns.clear(), 'You cannot use skills while dead.'],
    [() => (player.isDead = false), 'Dismount from your creature before using skills.'],
    [() => (player.mountNpcId = 0), null],
    [() => (gate.isStunned = false), 'Get off the cart before using skills.'],
    [() => (player.backSeatOf = null), 'You are still casting.'],
    [() => (player.activeCmd = null), 'This skill needs a Bow or a Crossbow equipped.'],
    [() => (player.visParts = [...player.visParts!.slice(0, 8), { itemNo: 1 }]), 'Your summon gauge is full.'],
    [() => (player.svSummonGauge = 30), 'Not enough summon gauge (30 needed, 20 left).'],
    [() => (player.svSummonGauge = 20), null],
    [() => (gate.canUseEventCombat = true), '[Tug-of-War] Wait for GO before using attack skills.'],
    [() => (TugOfWar.active = false), 'No target selected.'],
    [() => select(object('mob', 70)), null],
    [() => (gate.canAttackBossLevel = true), 'normal only'],
    [() => (SeasonEvent.isHalloweenZombie = () => false), 'You cannot attack that target.'],
  ];
  for (const [mend, told] of steps) {
    mend();
    // With autoCast a press during a running cast is refused aloud; without it the press would be
    // queued and the step would stay silent.
    expect(use(9, { autoCast: true })).toEqual(told === null ? [] : [told]);
  }
  // None of the refusals may count as a cast or end the server's automatic repeat.
  expect([skills.gates._lastCastAt, player._autoSkillIdx]).toEqual([0, 9]);
  Object.assign(gate, { canAttackObj: true, isKeepingStall: true });
  expect(use(9), 'out of the stall').toEqual([]);
  gate.isKeepingStall = false;
  expect(use(9)).toEqual([['useSkillOnTarget', 9, 70]]);
  expect([player._autoSkillIdx, player._autoSkillTarget]).toEqual([-1, -1]);
});

test('a cast goes to whom it suits', () => {
  // Keeps the expected warnings out of the output and counts them for the last check.
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const friend = object('char', 20);
  const fallen = object('char', 21, { isDead: true });
  const monster = object('mob', 30);
  const ownSummon = object('mob', 31, { isSummon: true, summonOwnerIdx: 5 });
  const summon = object('mob', 32, { isSummon: true, summonOwnerIdx: 20 });
  const myself = object('local', 5);
  // A friendly skill falls back to the caster when the selection doesn't suit, as with a monster
  // or another player's summon. Skill 11 goes out without a target although a monster is selected,
  // because the server resolves areas around the caster.
  const cases: [skillIdx: number, target: ZoneObject | null, result: unknown[]][] = [
    [1, monster, ['useSkillOnTarget', 1, 30]],
    [2, friend, ['useSkillOnTarget', 2, 20]],
    [2, myself, ['useSkillOnTarget', 2, 5]],
    [2, ownSummon, ['useSkillOnTarget', 2, 31]],
    [2, summon, ['useSkillOnSelf', 2]],
    [2, monster, ['useSkillOnSelf', 2]],
    [2, null, ['useSkillOnSelf', 2]],
    [3, friend, ['useSkillOnSelf', 3]],
    [11, monster, ['useSkillOnSelf', 11]],
    [4, fallen, ['useSkillOnTarget', 4, 21]],
    [5, null, ['craftDialog', null, { craftSkill: 7, craftLevel: 3 }]],
    [6, null, ['setMotion', 12, 1]],
    [7, null, ['toggleSit']],
  ];
  for (const [skillIdx, target, result] of cases) {
    select(target);
    expect(use(skillIdx)).toEqual([result]);
    // Outlasts the hold after a cast; otherwise the next case would be queued instead of sent.
    vi.advanceTimersByTime(5000);
  }
  // The player's own object is of type `local`, not `char`, so it is turned down like a monster.
  for (const target of [null, monster, myself]) {
    select(target);
    expect(use(4)).toEqual(['Select a fallen ally to revive.']);
  }
  select(friend);
  expect(use(4)).toEqual(['That target is not dead.']);
  // During a duel a friendly skill stays with the caster, even with a friend selected.
  Duel.isActive = () => true;
  expect(use(2)).toEqual([['useSkillOnSelf', 2]]);
  vi.advanceTimersByTime(5000);
  // A passive skill has a row but no way to be cast, and 99,999 has no row; both end in a warning,
  // which makes two.
  expect([use(8), use(99_999), warn.mock.calls.length]).toEqual([[], [], 2]);
});

test('what is no cast goes out whatever the character is doing', () => {
  Object.assign(player, { mountNpcId: 3, backSeatOf: object('char', 8) });
  gate.isStunned = true;
  player.activeCmd = doing({ isSkillCast: true, castActive: true, castStartedAt: Date.now() });
  expect([use(5), use(6), use(7)].map((results) => results.length)).toEqual([1, 1, 1]);
  // These three don't pass through the cast itself, so they don't hold up the next skill either.
  expect(skills.gates._lastCastAt).toBe(0);
});

/** Lets frames of so many milliseconds pass, and tells when something happened. */
function frames(count: number, ms = 1) {
  // Calls the queue's update after each step, as a game loop would; with steps of 1 ms the noted
  // times are exact.
  const events: [after: number, what: unknown][] = [];
  const start = Date.now();
  for (let frame = 0; frame < count; frame++) {
    vi.advanceTimersByTime(ms);
    skills.updateQueuedSkill();
    for (const what of heard.splice(0)) events.push([Date.now() - start, what]);
  }
  return events;
}

test('a press that comes too early waits for the server, but not for long', () => {
  const monster = object('mob', 30);
  select(monster);
  expect(skills.castBusy()).toBe(false);
  use(1);
  vi.advanceTimersByTime(150);
  // An attack holds the next cast back for 400 ms. Pressed at 150, the queued skill goes out 250
  // ms later.
  expect([use(2), use(3)]).toEqual([[], []]);
  // Only the last press counts.
  expect(frames(400)).toEqual([[250, ['useSkillOnSelf', 3]]]);

  // A friendly cast holds the server up for longer.
  vi.advanceTimersByTime(5000);
  use(3);
  vi.advanceTimersByTime(100);
  // The hold is 650 ms here: pressed at 100, sent 550 ms later.
  use(2);
  expect(frames(700)).toEqual([[550, ['useSkillOnSelf', 2]]]);

  vi.advanceTimersByTime(5000);
  use(3);
  vi.advanceTimersByTime(20);
  // Pressed at 20, this would have to wait 630 ms, but a press is kept for 600 at most and is then
  // given up with a word.
  use(2);
  expect(frames(700)).toEqual([[600, 'You are still casting.']]);

  // The rotation decides anew at every turn.
  vi.advanceTimersByTime(5000);
  use(3);
  expect(use(2, { autoCast: true })).toEqual(['You are still casting.']);
  // Neither death nor a journey lets the press fire.
  use(2);
  skills.clearQueuedSkill();
  expect(frames(1000)).toEqual([]);
  use(3);
  use(2);
  // The waiting press is dropped without even the message about being dead.
  player.isDead = true;
  expect(frames(1000)).toEqual([]);
});

// Nothing was sent in this test, so being busy depends on the active command alone. After five
// seconds its cast counts as hung and no longer blocks.
test('a running cast holds the next one back, unless it hangs', () => {
  const command = doing({ isSkillCast: true, castActive: false, castStartedAt: Date.now() });
  player.activeCmd = command;
  expect(skills.castBusy()).toBe(false);
  command.castActive = true;
  expect(skills.castBusy()).toBe(true);
  vi.advanceTimersByTime(5000);
  expect(skills.castBusy()).toBe(false);
});

test('a skill cools down, whatever happens to the clock', () => {
  const cooling = vi.fn();
  skills.on('cooldown', cooling);
  select(object('mob', 30));
  use(1);
  vi.advanceTimersByTime(1000);
  expect(skills.getCooldown(1)).toEqual({ remaining: 3, duration: 4 });
  // The cooldown is checked before the running cast, so this press is refused for good rather than
  // queued.
  expect(use(1)).toEqual([]);
  expect(skills.gates._queuedSkill).toBeNull();
  vi.advanceTimersByTime(3000);
  expect([skills.getCooldown(1), skills.gates._cooldowns.size]).toEqual([null, 0]);
  // Such durations start nothing and emit nothing, which is why the listener has heard of slot 1
  // just once.
  for (const nothing of [0, -1, Number.NaN]) skills.startCooldown(1, nothing);
  expect(cooling.mock.calls).toEqual([[1]]);

  use(1);
  // The cast now seems to lie an hour ahead. If that counted, the skill would stay locked until
  // the clock caught up.
  vi.setSystemTime(Date.now() - 3_600_000);
  expect([skills.getCooldown(1), skills.castBusy()]).toEqual([null, false]);
});

test('the rotation takes attacks on one target that can be paid for', () => {
  // Skill 2 is for the party, 3 for oneself, 10 and 11 strike an area, and 12 asks for a type 261
  // that the player doesn't wear.
  expect([1, 2, 3, 10, 11, 12].filter((skillIdx) => skills.canAutoCast({ slot: skillIdx, skillIdx }))).toEqual([1]);
  // One point short of the cost.
  player.mp = 39;
  expect(skills.canAutoCast({ slot: 1, skillIdx: 1 })).toBe(false);
  expect([skills.canAutoCast(null), SkillData.isAutoSkill(null)]).toEqual([false, false]);
});

test('a shield in the hand is as good as a weapon where one is asked for', () => {
  const wear = (weapon: number, shield: number) => {
    // Parts 8 and 9 are the weapon and the shield; item number 0 is an empty hand and adds no
    // type.
    player.visParts = [...new Array(8).fill(null), { itemNo: weapon }, { itemNo: shield }];
    return SkillData.equippedWeaponTypes();
  };
  const row = (skillIdx: number) => GDM.getNow('skill_data').getData(skillIdx)!;
  expect([wear(2, 0), skills._skillWeaponAllowed(row(12))]).toEqual([[211], false]);
  expect([wear(0, 1), skills._skillWeaponAllowed(row(12))]).toEqual([[261], true]);
  // The blank cell, the zero and the second 231 are left out.
  expect(SkillData.requiredWeaponTypes(row(9))).toEqual([231, 271]);
  // Types that share a name are named once, and an unknown type is told by its number.
  expect(
    [
      [261, 262],
      [241, 299, 242],
    ].map(SkillData.weaponNames),
  ).toEqual(['a Shield', 'a Magic Staff, a type 299 or a Magic Wand']);
});

test('the list keeps what is learned, and says what it does for the character', () => {
  const changed = vi.fn();
  skills.on('changed', changed);
  const learned = (...slots: number[]) => slots.map((slot) => ({ slot, skillIdx: 1, expireSec: 0 }));
  skills.setSkills(learned(79, 80));
  skills.appendSkills(learned(109, 110));
  skills.updateSkill(110, 21);
  // Slot 5 isn't in the list yet, so the entry is appended, whereas slot 110 above was changed in
  // place.
  skills.updateSkill(5, 3);
  // The end of the range is exclusive: 80 and 109 go, 110 stays.
  skills.removeSlotRange(80, 110);
  expect(skills.skills.map(({ slot, skillIdx }) => [slot, skillIdx])).toEqual([
    [79, 1],
    [110, 21],
    [5, 3],
  ]);
  // Skill 21 is learned and has 20 as its base, yet hasSkillIdx looks for the exact index.
  expect([changed.mock.calls.length, skills.hasSkillIdx(20), skills.findBySlot(80)]).toEqual([5, false, null]);

  // The charm asks for skill 20, which is met by the learned 21. The result is row 21 with type,
  // range, target and area taken from the charm, while the attack power of 33 remains its own.
  const charm = skills.partyCharmRow(5557)!;
  expect([charm.idx, charm.row[5], charm.row[6], charm.row[7], charm.row[8], charm.row[9]]).toEqual([
    21,
    String(SKILL_ACTION_TYPE.ACTION_SELF_BOUND),
    '900',
    '1',
    '800',
    '33',
  ]);
  skills.setSkills([]);
  expect([skills.partyCharmRow(5557), skills.partyCharmRow(21)]).toEqual([null, null]);
});

test('invitations, trades and rides ask the selected player', () => {
  const command = (code: number) => {
    skills._useCommand(code);
    return heard.splice(0);
  };
  const [party, exchange, cart] = [9, 10, 13];
  const friend = object('char', 20, { name: 'Ondra' });
  player.trade = new TradeData();
  expect([command(party), command(exchange)]).toEqual([[], ['Select a player to trade with.']]);
  // Another object with the player's index, so the comparison has to go by index and not by
  // identity.
  select(object('local', 5));
  expect(command(party)).toEqual(['You cannot invite yourself to a party.']);
  select(friend);
  // Without a party the request is to make one (0); as its leader, below, it is to join (1).
  expect(command(party)).toEqual([['partyRequest', 0, 20]]);
  player.party = partyOf(0x50007);
  expect(command(party)).toEqual([['partyRequest', 1, 20]]);
  player.party = partyOf(1);
  expect(command(party)).toEqual(['Only the party leader can send party invites.']);
  expect(command(exchange)).toEqual([['tradeReply', 0, 20], 'Trade request sent to Ondra.']);
  player.trade.begin(20, 'Ondra');
  expect(command(exchange)).toEqual(['You are already in a trade.']);
  expect(command(cart)).toEqual([['offerRide', friend]]);
  // The selected friend now sits behind the player, so the same command ends the ride instead of
  // offering one.
  player.getBackSeatRider = () => friend as CharObject;
  expect(command(cart)).toEqual([['endRide']]);
});

test('picking up walks to the nearest item that one may have', () => {
  const item = (serverObjectIdx: number, x: number, more: Partial<GroundItem> = {}): GroundItem =>
    object<GroundItem>('item', serverObjectIdx, {
      position: new Vector3(x),
      ownerTag: 0,
      droppedAt: Date.now(),
      ...more,
    });
  // Neither counts: the monster is no item, and 31 is just outside the search range of 30.
  const ground: ZoneObject[] = [object('mob', 1), item(2, 31)];
  vi.stubGlobal('GZM', { objects: { objects: ground } });
  let arrive = () => {};
  GC.moveToObj = (target) => {
    heard.push(['walk', target.serverObjectIdx]);
    const walk = doing();
    arrive = () => walk.emit('finish');
    // The walk waits as the next command, which is what makes a second press do nothing.
    player.nextCmd = walk;
    return walk;
  };
  const press = (later = 0) => {
    vi.advanceTimersByTime(later);
    skills._pickupNearestItem();
    return heard.splice(0);
  };
  const finish = () => {
    arrive();
    player.nextCmd = null;
    return heard.splice(0);
  };

  // The same notice is held back for 2000 ms: silent at 1999, told again at 2000.
  expect([press(), press(1999), press(1)]).toEqual([
    ['No item nearby to pick up.'],
    [],
    ['No item nearby to pick up.'],
  ]);
  // Somebody else's drop, until it is theirs no more or theirs is a friend.
  const reserved = item(3, 2, { ownerTag: 0x99 });
  ground.push(reserved);
  // A different text is told at once, although the last notice was given at this very moment.
  expect(press()).toEqual(['The items nearby are still reserved for another player.']);
  // The low half of this member's tag is 0x99, the owner tag of the drop.
  player.party = partyOf(1, [{ name: 'Ann', serverTag: 0x70099 }]);
  expect(_mayLootDrop(player, reserved)).toBe(true);
  player.party = new PartyData();
  expect([_mayLootDrop(player, item(3, 2, { ownerTag: 7 })), _mayLootDrop(player, reserved)]).toEqual([true, false]);
  vi.advanceTimersByTime(30_000);
  expect(_mayLootDrop(player, reserved)).toBe(true);

  // Of two at the same distance the later one counts; a second press changes nothing.
  ground.splice(0, ground.length, item(4, 5), item(5, -5), item(6, 9));
  expect([press(), press()]).toEqual([[['walk', 5]], []]);
  expect(finish()).toEqual([['pickupItem', 5]]);
  expect(press(999)).toEqual([]);
  // Together with the request above these make three tries, after which item 5 is set aside for
  // ten seconds.
  for (let tries = 0; tries < 2; tries++) {
    expect(press(1000)).toEqual([['walk', 5]]);
    finish();
  }
  // The server doesn't hand it over, so the others come first.
  expect(press()).toEqual([['walk', 4]]);
  // Forgets the walk to item 4, which would otherwise still be pending and swallow the next press.
  player.nextCmd = null;
  ground.splice(0, 1);
  ground.pop();
  // Item 5 alone is left. It is still set aside at 9999 ms and free again at 10,000.
  expect([press(), press(9999), press(1)]).toEqual([
    ['That item cannot be picked up right now.'],
    ['That item cannot be picked up right now.'],
    [['walk', 5]],
  ]);

  // What was set aside is not, once the clock was set back.
  player.nextCmd = null;
  ground[0] = item(7, 5, { _pickupSkipUntil: Date.now() + 9000 });
  // The end of the wait now lies over three hours ahead, far beyond the ten seconds that a wait
  // lasts.
  vi.setSystemTime(Date.now() - 3 * 3_600_000);
  expect(press()).toEqual([['walk', 7]]);

  // A refused walk isn't remembered.
  player.nextCmd = null;
  gate.canMoveNow = false;
  // The walk is asked for before the refusal shows, so both presses are heard; had the first been
  // remembered, the second would be silent.
  expect([press(), press()]).toEqual([[['walk', 7]], [['walk', 7]]]);
});
