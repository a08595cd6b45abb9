/*
 * Plays server messages into an open session and checks what the player would see, hear and be
 * asked. Each test sends blows, casts or health through `session.tell`, moves a fake clock, and
 * reads the notes that the actors' stubbed motions and the stubbed services leave in `seen`.
 * Projectiles wait in `flying` until a test calls them, which is their arrival. The hit timing of
 * the pawns is the real one, so a swing connects either through `connect` or by letting enough
 * time pass. Tables, actors and session are built anew before each test, and the zone is cleared
 * after it, because deaths under way are kept at module level.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AVTBODYPART } from '#src/constants/avatar';
import { ITEMTYPE } from '#src/constants/items';
import { CharStats } from '#src/gamedata/character/CharStats';
import { NpcStats } from '#src/gamedata/character/NpcStats';
import { IngStatus } from '#src/gamedata/combat/IngStatus';
import { serveTables } from '#src/gamedata/testing/serveTables';
import { EFFECT_LIST, STATUS_TYPE } from '#src/loaders/columns';
import { HIT_FLAG_CRITICAL as CRITICAL, HIT_FLAG_DEAD as DEAD } from '#src/net/packets/values/objectCodes';
import type { ActorObject } from '#src/objects/ActorObject';
import { CharObject } from '#src/objects/CharObject';
import { AttackCmd } from '#src/objects/commands/AttackCmd';
import { MobObject } from '#src/objects/MobObject';
import { SkelAnimPawn } from '#src/pawns/SkelAnimPawn';
import { EventEmitter } from '#src/util/EventEmitter';
import { clearZone } from '../clearing';
import { PLAYER_IDX as ME, openSession } from '../testing/openSession';

/**
 * The last of these is never added to the zone, so a blow from it has no attacker to be found.
 */
const [ANN, BOAR, UNSEEN] = [2, 3, 4];
/**
 * These numbers, and those of the skills below, are the keys of the rows served in `beforeEach`;
 * change both together.
 */
const WEAPON = { SWORD: 1, STAFF: 2, BOW: 3, BARE_BOW: 4 };
const [BOLT, STUN] = [7, 8];
/** Rows of the effect list: spark, critical spark, projectile. */
const LOOKS = [[], [11, 12], [21, 22, 23], [31, 32, 33]];

let session: ReturnType<typeof openSession>;
let ann: CharObject;
let boar: MobObject;
/** What is seen and heard, in its order. */
let seen: string[];
/**
 * What each shot calls when it arrives. Nothing calls it unless the test does.
 */
let flying: (() => void)[];
let prompts: EventEmitter[];

/** Its timing is real; its motions are only noted, and never end. */
function giveBody(actor: ActorObject): void {
  // A callback or a missing detail is noted by name alone, as "flinch"; a number is added, as
  // "spark 12"; an empty string leaves no note.
  const note = (what: string) => (detail?: unknown) => {
    if (detail !== '') seen.push(typeof detail === 'function' || detail === undefined ? what : `${what} ${detail}`);
  };
  const [playHitEffect, playSkillHitEffect, playHitMotion] = [note('spark'), note('burst'), note('flinch')];
  const [playDeathMotion, playIdleMotion] = [note('fall'), note('stand')];
  const shown = { playHitEffect, playSkillHitEffect, playHitMotion, playDeathMotion, playIdleMotion };
  // Only the showing methods are replaced on a genuine pawn, so its queue of hits still decides
  // when each of them is called.
  Object.assign(actor, { pawn: Object.assign(new SkelAnimPawn(), shown, { newMiss: () => seen.push('Miss') }) });
  Object.assign(actor, { hp: 100, maxHp: 100, ingStatus: new IngStatus(null) });
  actor.on('damage', (amount, side) => seen.push(`${amount} ${side}`));
}

function openPrompt() {
  const prompt = Object.assign(new EventEmitter(), {
    _element: true,
    atEnd: (end: () => void) => prompt.on('closed', end),
    close: () => prompt.emit('closed'),
  });
  // A closed prompt leaves the list, so its length tells how many are still open.
  prompt.atEnd(() => prompts.pop());
  prompts.push(prompt);
  return prompt;
}

beforeEach(() => {
  // Comes first, so that timers started during the setup also run on the fake clock.
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockReturnValue();
  [seen, flying, prompts] = [[], [], []];
  serveTables({
    items: {
      [ITEMTYPE.WEAPON]: {
        1: { HIT_EFFECT: 1 },
        2: { BULLET_EFFECT: 2 },
        3: { TYPE: 231, HIT_EFFECT: 2 },
        4: { TYPE: 231 },
      },
      [ITEMTYPE.NATURAL]: { 5: { EFFECT: 3 } },
    },
    skills: { [BOLT]: { BULLET_EFFECT: 2, HIT_EFFECT: 40 }, [STUN]: { BUFF_STATUS1: 1 } },
    monsters: { 1: { ATK_SPEED: 100 } },
    statuses: { 1: { TYPE: STATUS_TYPE.FAINTING } },
  });
  const { HIT_NORMAL, HIT_CRITICAL, BULLET } = EFFECT_LIST;
  // Puts a row of `LOOKS` into the columns the code reads: row 2 gives spark 21, critical spark 22
  // and projectile 23. Row 0 is empty and gives undefined.
  const row = (no: number) =>
    Object.assign([], { [HIT_NORMAL]: LOOKS[no][0], [HIT_CRITICAL]: LOOKS[no][1], [BULLET]: LOOKS[no][2] });
  // Answers at once and with the same table for any name, so effects need no waiting for a load.
  Object.assign(GDM, { get: (_: string, found: (table: object) => void) => found({ row }) });
  session = openSession();
  // Words stand in for colors, so a noted number names its side, as in "10 dealt".
  const sides = { DEALT: 'dealt', TAKEN: 'taken', NEUTRAL: 'neutral' };
  const services = {
    DamageRender: { COLOR: sides, MISS_COLOR: sides },
    BulletEffect: {
      // `push` returns the new length, which is never 0 here, so the arrival callback is stored as
      // well.
      fire: (idx: number, ...rest: [0, 0, 0, () => void]) => seen.push(`shot ${idx}`) && flying.push(rest[3]),
    },
    SoundEvents: {
      SKILL_SND: {},
      hitLanded() {},
      skillHit() {},
      skillSound() {},
      actorDied() {},
      attackMissed: () => seen.push('whiff'),
    },
    KingOfTheDragon: { isLive: () => false, reset() {} },
  };
  for (const [name, service] of Object.entries(services)) vi.stubGlobal(name, service);
  Object.assign(ui, { respawnDialog: openPrompt });

  ann = Object.assign(new CharObject(), { serverObjectIdx: ANN, visParts: [] });
  ann.stats = new CharStats(ann);
  boar = Object.assign(new MobObject(), { serverObjectIdx: BOAR });
  boar.stats = new NpcStats(boar, 1);
  for (const actor of [ann, boar]) GZM.objects!.addObject(actor);
  for (const actor of [ann, boar, session.player]) giveBody(actor);
});
afterEach(() => {
  // Spares whoever is still doomed, or their timers and entries would outlast the test. The real
  // clock returns last, so these timers are cancelled on the clock that made them.
  clearZone();
  session.gn.socket.emit('end');
  vi.useRealTimers();
});

const blow = (attackerObjectIdx: number, defenderObjectIdx: number, amount: number, flags = 0) =>
  session.tell('damage', { attackerObjectIdx, defenderObjectIdx, amount, flags });
const health = (objectIdx: number, hp: number) => session.tell('set_hp', { objectIdx, hp });
const cast = (sourceObjectIdx: number, skillIdx = BOLT) =>
  session.tell('target_skill', { sourceObjectIdx, destObjectIdx: ME, skillIdx, posTo: MC!.position as never });
const pass = vi.advanceTimersByTime;
/**
 * Empties the notes as it reads them, so each expectation covers only what happened since the one
 * before.
 */
const news = () => seen.splice(0);

/**
 * Reports a motion event to the attacker's pawn, then allows 70 ms for what it sets off.
 */
function connect({ pawn }: ActorObject): void {
  pawn!.hits.onMotionEvent(31, false, 1);
  pass(70);
}

test('an opening number waits for the contact, a later one shows at once, and both sparks wait', () => {
  blow(ME, BOAR, 10);
  pass(200);
  expect(news()).toEqual([]);
  connect(MC!);
  expect(news()).toEqual(['10 dealt', 'spark 1', 'flinch']);
  pass(1100);
  blow(ME, BOAR, 20);
  expect(news()).toEqual(['20 dealt']);
  connect(MC!);
  expect(news()).toEqual(['spark 1', 'flinch']);
  // With no attacker there is no swing to wait for, so number, spark and flinch come at once.
  blow(UNSEEN, ME, 5);
  expect(news()).toEqual(['5 taken', 'spark 1', 'flinch']);
  // On a hidden page nothing would end a flinch, so none is started; the number and the spark
  // still come.
  vi.stubGlobal('document', { hidden: true });
  blow(UNSEEN, ME, 5);
  expect(news(), 'on a hidden page').toEqual(['5 taken', 'spark 1']);
});

// The columns are weapon, arrow, amount, flags, what shows at the contact, and what shows when the
// projectile arrives. The critical sword has look 1, hence spark 12; the staff has look 2, hence
// shot 23 and later spark 21. With a projectile the flinch still belongs to the contact, and only
// the spark travels.
test.each<[string, number, number, number, number, string[], string[]]>([
  ['bare hands, critically', 0, 0, 9, CRITICAL, ['9 neutral', 'spark 2', 'flinch'], []],
  ['a sword, critically', WEAPON.SWORD, 0, 9, CRITICAL, ['9 neutral', 'spark 12', 'flinch'], []],
  ['a staff', WEAPON.STAFF, 0, 9, 0, ['9 neutral', 'shot 23', 'flinch'], ['spark 21']],
  ['a staff that misses', WEAPON.STAFF, 0, 0, 0, ['Miss', 'shot 23'], ['whiff']],
  ['a bow with special arrows', WEAPON.BOW, 5, 9, 0, ['9 neutral', 'shot 33', 'flinch'], ['spark 31']],
  ['a bow that names no look', WEAPON.BARE_BOW, 0, 9, 0, ['9 neutral', 'shot 3', 'flinch'], ['spark 1']],
])('a blow of %s', (_, itemNo, arrowNo, amount, flags, atContact, onArrival) => {
  ann.visParts![AVTBODYPART.Weapon] = { itemNo };
  ann.ammoItemNos[0] = arrowNo;
  blow(ANN, BOAR, amount, flags);
  connect(ann);
  expect(news()).toEqual(atContact);
  // Melee weapons fire nothing, so there may be no arrival to call.
  flying.pop()?.();
  expect(news()).toEqual(onArrival);
});

// A plain number is a blow and a number in brackets is health told by the server, starting from
// 100. A blow of 20 and word of 80 must leave 80, not 60; if a blow of 30 follows without word of
// its own, 50 is left.
test.each<[string, (number | [hp: number])[], number]>([
  ['after its blow', [20, [80]], 80],
  ['before its blow', [[80], 20], 80],
  ['before two blows', [[50], 20, 30], 50],
  ['between two blows', [20, [80], 30, [50]], 50],
  ['for the first blow only', [20, [80], 30], 50],
  ['never', [20, 30], 50],
])('health falls once when the server tells it %s', (_, words, left) => {
  for (const word of words) Array.isArray(word) ? health(BOAR, word[0]) : blow(ME, BOAR, word);
  pass(400);
  expect(boar.hp).toBe(left);
});

// The killing blow has no amount, so it shows a spark and a fall but no number. The blow after it
// brings number and spark without a flinch, and the second killing blow is dropped because the
// boar is dead by then.
test('a monster falls once, stays down whatever follows, and goes though its motion never ends', () => {
  blow(ME, BOAR, 0, DEAD);
  pass(10);
  blow(ANN, BOAR, 5);
  pass(400);
  blow(ME, BOAR, 50, DEAD);
  pass(2000);
  expect(news()).toEqual(['spark 1', 'fall', '5 neutral', 'spark 1']);
  // The stubbed death motion never calls back, so only the guard timer of `lieDown`, at 6 seconds,
  // can take the body away.
  pass(10_000);
  expect(GZM.findByServerObjectIdx(BOAR)!.type).toBe('proxy');
});

test.each<[string, () => void, boolean]>([
  ['whose killer vanishes at once dies', () => [blow(BOAR, ME, 200, DEAD), GZM.removeObject(boar)], true],
  ['whose health is gone without a blow dies', () => health(ME, -3), true],
  ['who is healed before falling lives', () => [blow(BOAR, ME, 9, DEAD), health(ME, 30)], false],
  ['who is sent elsewhere before falling lives', () => [blow(BOAR, ME, 9, DEAD), clearZone(), boar.destroy()], false],
])('a player %s', (_, happen, dies) => {
  happen();
  // Exactly the grace that `doom` allows, so whoever is still doomed falls by now, and whoever was
  // spared would have fallen without that.
  pass(1000);
  expect([MC!.isDead, prompts.length]).toEqual([dies, dies ? 1 : 0]);
});

test('a corpse is asked once, shows no health, and only a believable report stands it up', () => {
  blow(UNSEEN, ME, 200, DEAD);
  NetManager.promptRespawn();
  // Both this and the 65,436 below lie far above the maximum of 100 and must not revive the
  // player, though mana and attack speed from the same report are taken.
  health(ME, 4000);
  session.tell('char_hpmp_info', { curHp: 65_436, curMp: 7, maxHp: 100, maxMp: 50, aspd: 120 });
  expect(MC).toMatchObject({ isDead: true, hp: 0, mp: 7, svAttackSpeed: 120 });
  expect(prompts).toHaveLength(1);
  health(ME, 30);
  expect([MC!.isDead, prompts, seen.at(-1), session.told]).toEqual([
    false,
    [],
    'stand',
    ['You have been resurrected.'],
  ]);
  // Without a maximum in the report the old one holds, so 900 is cut to 100, and the speed it
  // leaves out stays at 120.
  session.tell('char_hpmp_info', { curHp: 900, curMp: 8 });
  expect(MC).toMatchObject({ hp: 100, mp: 8, svAttackSpeed: 120 });
});

test("another player's speed is learned from swings, not from second blows, pauses or a death told again", () => {
  // The gap of 100 is a second blow of one swing and 9000 is a pause; neither may count as a
  // swing. 1320, 1300 and 1310 remain.
  for (const gap of [0, 1320, 100, 1300, 9000, 1310]) {
    pass(gap);
    blow(ANN, BOAR, 1);
  }
  pass(900);
  // Falls 900 ms into a swing. If it counted, the next gap would be 400; ignored, the gap is 900 +
  // 400 = 1300.
  blow(ANN, UNSEEN, 0, DEAD);
  pass(400);
  blow(ANN, BOAR, 1);
  expect(CombatPace.swingPeriodMs(ann.stats.getAttackSpeed())).toBe(1300);
  expect(ann.nextCmd).toBeInstanceOf(AttackCmd);
});

// The damage message names no skill, so the blow takes it from the cast under way: shot 23 from
// the skill's projectile row, then burst 40 on arrival.
test("a cast's blow has the skill's looks, and doesn't call the cast off; its repeat is a swing", () => {
  cast(BOAR);
  blow(BOAR, ME, 9);
  expect(boar.nextCmd!.isSkillCast).toBe(true);
  pass(400);
  flying.pop()!();
  expect(news()).toEqual(['9 taken', 'shot 23', 'flinch', 'burst 40']);

  cast(ANN);
  for (const caster of [ann, boar]) caster._dropCommands();
  cast(ANN);
  // The boar's earlier cast has dealt its blow, so this one is a plain swing. Ann's was dropped
  // without a blow, so her next still counts as a cast, and only the one after it doesn't.
  cast(BOAR);
  expect([ann._castingSkillIdx, ann.nextCmd!.isSkillCast]).toEqual([BOLT, true]);
  expect([boar._castingSkillIdx, boar.nextCmd instanceof AttackCmd]).toEqual([-1, true]);
  cast(ANN);
  expect(ann._castingSkillIdx).toBe(-1);
});

// Alone, the status has to show the projectile itself; behind a blow of the same caster and skill,
// `followsBlow` keeps it from firing a second one.
test.each([
  ['by itself', []],
  ['behind its blow', [9]],
])("a status that comes %s shows its skill's looks once", (_, amounts) => {
  cast(BOAR);
  for (const amount of amounts) blow(BOAR, ME, amount);
  session.tell('skill_effect', { sourceObjectIdx: BOAR, destObjectIdx: ME, skillIdx: BOLT, successBits: 0 });
  pass(400);
  expect(news().filter((what) => what.startsWith('shot'))).toHaveLength(1);
});

// No time passes between the killing blow and the check: `doom` halts those who fight the victim
// at once, without waiting for the fall.
test('who kills on a hidden page has nobody left to run after', () => {
  vi.stubGlobal('document', { hidden: true });
  blow(ANN, BOAR, 9);
  expect(ann.nextCmd).toBeInstanceOf(AttackCmd);
  blow(ANN, BOAR, 9, DEAD);
  expect(ann.nextCmd).toBeNull();
});

// The swing is set directly as the active command, so only the status can have ended it. The
// skill's row leads to status 1, which is served as fainting.
test('a stun ends a swing', () => {
  boar.activeCmd = new AttackCmd(boar, ann.ref);
  session.tell('skill_effect', { destObjectIdx: BOAR, skillIdx: STUN, successBits: 1 });
  expect(boar.isIdle()).toBe(true);
});
