/*
 * Runs casts on a stage with fake timers, and reads the outcome from the notes that each actor
 * keeps of its motions and effects, from its position and from its active order. A small table of
 * made-up skills replaces the game data. The cases follow an aimed cast through its stages, cut it
 * short in several ways, hold orders back behind a self cast, and check whom the caster attacks
 * afterwards.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SKILL } from '../../loaders/columns';
import type { ActorObject } from '../ActorObject';
import { CharObject } from '../CharObject';
import { MobObject } from '../MobObject';
import { MyCharacter } from '../MyCharacter';
import { openStage } from '../testing/stage';
import { AttackCmd } from './AttackCmd';

const STAGED = { CASTING_MOTION: 21, CASTING_EFFECT1: 1, CASTING_EFFECT2: 2, CASTING_EFFECT3: 3, MOTION: 23 };
const [BOLT, CHANT, BLESSING, BLAST, CLOAK] = [0, 1, 2, 3, 4];
/** The last three have no motions, and end at once. */
const SKILLS: Partial<Record<keyof typeof SKILL, number>>[] = [
  { ...STAGED, TARGET: 4, RANGE: 700 },
  { ...STAGED, REPEAT_MOTION: 22, REPEAT_COUNT: 3, CASTING_SPEED: 150 },
  { TARGET: 3 },
  { TARGET: 4 },
  { BUFF_STATUS2: 34 },
];

function rowOf(skillIdx: number): string[] | null {
  if (!SKILLS[skillIdx]) return null;
  // Columns that a skill leaves out stay empty strings, so a skill without motions or a range can
  // be written as a single entry.
  const row = new Array(SKILL.SLOT_NUM).fill('');
  for (const [column, value] of Object.entries(SKILLS[skillIdx])) row[SKILL[column as 'TYPE']] = String(value);
  return row;
}

let stage: ReturnType<typeof openStage>;
beforeEach(() => {
  vi.useFakeTimers();
  stage = openStage();
  // Whatever is asked of the game data, the rows above answer.
  vi.stubGlobal('GDM', { getNow: () => ({ getData: rowOf }) });
});
afterEach(() => {
  vi.useRealTimers();
});

const frame = () => stage.play(1 / 60);
/**
 * An attack that is still waiting as the next order does not count, so callers play a frame first.
 */
const foeOf = ({ activeCmd }: ActorObject) => (activeCmd instanceof AttackCmd ? activeCmd.target.object : null);

/**
 * The foe stands 10 m off and the bolt reaches 7, so the caster has 3 m to walk. After one frame
 * it is still on its way; a second later it is casting.
 */
function castBolt() {
  const [caster, foe] = [stage.spawn(new CharObject(), 5210, 5170), stage.spawn(new MobObject(), 5220, 5170)];
  const cast = caster._skillToObj(foe.ref, BOLT)!;
  frame();
  expect(cast.castActive).toBe(false);
  stage.play(1);
  return { caster, foe, cast };
}

test('an aimed skill walks into range, plays its stages, and goes on with the weapon', () => {
  const { caster, foe, cast } = castBolt();
  expect([caster.position.x, cast.castActive]).toEqual([expect.closeTo(5213, 1), true]);
  // The first report ends the casting motion and the second the main one. This skill has no
  // repeated motion, so effect 2 is not among the notes.
  caster.noted.endMotion();
  caster.noted.endMotion();
  expect(caster.noted.notes.slice(2).join()).toBe('effect 1,motion 21 x1,effect 3,motion 23 x1,stop 1,stop 3');
  frame();
  // No timer may outlive the cast, or it could act on whatever order comes next.
  expect([foeOf(caster), cast.castActive, vi.getTimerCount()]).toEqual([foe, false, 0]);
});

test.each<[string, (cast: ReturnType<typeof castBolt>) => void]>([
  ['a new order', ({ caster }) => caster._stop()],
  ['a stun', ({ caster }) => caster._holdStunned()],
  ['death', ({ caster }) => caster._die()],
  ['the target leaving', ({ foe }) => GZM.removeObject(foe)],
  ['the caster leaving', ({ caster }) => GZM.removeObject(caster)],
])('after %s nothing more comes of a cast', (_, happen) => {
  const now = castBolt();
  happen(now);
  frame();
  // The overtaken motion still reports, and every waiting timer still fires. Neither may start
  // effect 3 or a new order: the notes hold just the first effect and its stop.
  now.caster.noted.endMotion();
  vi.runAllTimers();
  expect(now.caster.noted.notes.filter((note) => /effect|stop/.test(note))).toEqual(['effect 1', 'stop 1']);
  expect(now.caster.nextCmd).toBeNull();
});

test('a self cast holds an order back, but no longer than its motions should take', () => {
  const caster = stage.spawn(new CharObject(), 5210, 5170);
  caster._skillToSelf(CHANT);
  frame();
  // This order arrives in the middle of the cast and has to wait for its end.
  caster._moveTo(5220, 5170);
  caster.noted.endMotion();
  vi.advanceTimersByTime(3140);
  expect(caster.noted.notes.at(-1)).toBe('motion 22 x3');
  // The last motion never even starts.
  caster.noted.playMotion = () => {};
  // With no motion left to report, time alone can release the order. The caster still stands at
  // 5210 after these 5000 ms, and walks once 20 more have passed.
  vi.advanceTimersByTime(5000);
  stage.play(0.1);
  expect(caster.position.x).toBe(5210);
  vi.advanceTimersByTime(20);
  stage.play(0.1);
  expect(caster.position.x).toBeGreaterThan(5210);
});

test.each([
  ['the player', [BLESSING], 'foe', MyCharacter],
  ['the player', [BLESSING, BLESSING], 'foe', MyCharacter],
  ['the player', [CLOAK], 'nobody', MyCharacter],
  ['the player', [BLAST], 'selected', MyCharacter],
  ['the keeper of a stall', [BLAST], 'nobody', MyCharacter],
  ['another player', [BLAST], 'foe', CharObject],
  ['another player', [CLOAK], 'nobody', CharObject],
  ['a monster', [CLOAK], 'foe', MobObject],
] as const)('%s who casts %j in a fight then attacks: %s', (who, skills, whom, Kind) => {
  const caster = stage.spawn<ActorObject>(new Kind(), 5210, 5170);
  const [foe, selected] = [5211, 5209].map((x) => stage.spawn(new MobObject(), x, 5170));
  const myShopOpen = who === 'the keeper of a stall';
  // The selected monster and the one being fought differ, which shows where the follow-up took its
  // target from: the player's blast turns to the selection, its blessing returns to the fight.
  Object.assign(caster, { target: selected.ref, _lastAtkTargetIdx: foe.serverObjectIdx, myShopOpen });
  caster._attackObj(foe.ref);
  frame();
  // No frame passes between the casts, so the second blessing has to take over the fight that the
  // first one remembers.
  for (const skill of skills) caster._skillToSelf(skill);
  stage.play(0.1);
  expect(foeOf(caster)).toBe({ foe, selected, nobody: null }[whom]);
  expect(caster.noted.count('no impact')).toBe(1);
});

test("another's blessing starts no fight, and a skill that the table lacks is not cast", () => {
  const [caster, friend] = [5210, 5211].map((x) => stage.spawn(new CharObject(), x, 5170));
  caster._skillToObj(friend.ref, BLESSING);
  stage.play(0.1);
  // Row 99 does not exist, so the call returns nothing and leaves no order behind.
  expect([caster._skillToSelf(99), caster.isIdle(), caster.nextCmd]).toEqual([undefined, true, null]);
});

test.each([
  ['fought', BOLT, 5243],
  ['blessed', BLESSING, 5200],
])('who %s somebody while the page was hidden is in place when it is seen again', (_, skill, there) => {
  const [caster, other] = [5200, 5201].map((x) => stage.spawn(new CharObject(), x, 5170));
  stage.page.hidden = true;
  caster._skillToObj(other.ref, skill);
  // The other walks 49 m, which takes about 9 of the 30 seconds. Whoever fought has followed to
  // 5243, 7 m short of 5250; whoever blessed has stayed at 5200.
  other._moveTo(5250, 5170);
  stage.wait(30);
  stage.page.hidden = false;
  caster.followUnseen();
  stage.play(0.1);
  expect(caster.position.x).toBeCloseTo(there);
});
