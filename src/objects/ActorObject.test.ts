/*
 * Plays actors on a stage, frame by frame, and checks which command runs, which one waits and what
 * ends it. Each test gets a new stage. Pawns note their motions in `noted`, and a test finishes a
 * motion by calling `noted.endMotion()`, so swings and sit-downs last as long as the test wants.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { CharObject } from './CharObject';
import { MoCommand } from './commands/MoCommand';
import type { GameObject } from './GameObject';
import type { GORef } from './GORef';
import { MobObject } from './MobObject';
import { MyCharacter } from './MyCharacter';
import { openStage } from './testing/stage';

let stage: ReturnType<typeof openStage>;
beforeEach(() => {
  stage = openStage();
});

/**
 * Orders are only queued when given; `activeCmd` changes once a frame has been played.
 */
const frame = () => stage.play(1 / 60);
const spawn = <Kind extends GameObject>(object: Kind, x = 5210) => stage.spawn(object, x, 5170);

test('only the last order of a frame is entered, and one given to the dead waits for their revival', () => {
  const other = spawn(new CharObject());
  const entered = vi.fn();
  other._die();
  other._sit().on('enter', entered);
  const walk = other._moveTo(5220, 5170);
  // A bare object is no `GORef`, so the order is turned down before it is queued and the walk
  // keeps its place.
  expect(other._attackObj(other as unknown as GORef)).toBeUndefined();
  stage.play(1);
  expect(other.noted.notes).toEqual([]);
  other._revive();
  frame();
  expect([other.activeCmd, entered.mock.calls]).toEqual([walk, []]);
});

test('a command that neither spends time nor ends is dropped', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const mob = spawn(new MobObject());
  mob._setNextCmd(
    new (class extends MoCommand {
      /**
       * Hands back all the time it was given, so `left` stays at 1/60 and the loop would never
       * finish. After 100 turns the command is dropped with one error.
       */
      update = (delta: number) => delta;
    })(mob),
  );
  frame();
  expect([mob.isIdle(), error.mock.calls.length]).toEqual([true, 1]);
});

test("a stun drops the player's orders and reports the halt; others keep theirs, and the seated stay seated", () => {
  const [player, other, seated] = [new MyCharacter(), new CharObject(), new CharObject()].map((one) => spawn(one));
  for (const one of [player, other]) one._moveTo(5220, 5170);
  seated._sit();
  frame();
  // These wait behind the walks begun in the last frame. The stun ends those walks for both, but
  // clears the waiting order only for the player, so the other sets out again.
  for (const one of [player, other]) one._moveTo(5200, 5170);
  for (const one of [player, other, seated]) one._holdStunned();
  frame();
  expect([player.isIdle(), other.isIdle(), seated.isSitting()]).toEqual([true, false, true]);
  expect(stage.server.stopChar).toHaveBeenCalledOnce();
});

describe('sitting', () => {
  test('an order waits for the stand-up, and an overtaken sit-down seats nobody', () => {
    const other = spawn(new CharObject());
    other.setSitting(true);
    frame();
    // Kept now, because the stand-up motion brings an `endMotion` of its own. Calling this one
    // later plays the late end of a sit-down that has been overtaken.
    const sitDownEnds = other.noted.endMotion;
    other._moveTo(5220, 5170);
    stage.play(1);
    sitDownEnds();
    expect([other.isSitting(), other.position.x]).toEqual([false, 5210]);
    other.noted.endMotion();
    stage.play(0.1);
    expect(other.noted.notes).toEqual(['sit down', 'stand up', 'run']);
  });

  // No `endMotion` is called here, so sitting down and standing up must each get past their motion
  // by time alone, within six seconds.
  test('motions that never report freeze nobody', () => {
    const other = spawn(new CharObject());
    other.setSitting(true);
    stage.play(6);
    other.setSitting(false);
    stage.play(6);
    expect(other.noted.notes).toEqual(['sit down', 'seated', 'stand up', 'idle']);
  });

  // The sit-down is still in `nextCmd` when the second call comes, so `isSitting()` is false and
  // only the check of the queue lets the stop replace it.
  test('who is told to sit and to stand in one frame stands', () => {
    const other = spawn(new CharObject());
    other.setSitting(true);
    other.setSitting(false);
    frame();
    expect(other.isIdle()).toBe(true);
  });
});

describe('attacking', () => {
  // The foe stands 5 metres off. At 550 centimetres per second the player could cover 5.5 in the
  // second played, but halts at 5213, 2 metres short, and has begun the first swing.
  function fight() {
    const [player, foe] = [spawn(new MyCharacter()), spawn(new MobObject(), 5215)];
    const attack = player._attackObj(foe.ref);
    stage.play(1);
    return { player, foe, attack };
  }
  type Fight = ReturnType<typeof fight>;

  test('it chases into reach, swings, follows the target, and tells the server nothing', () => {
    const { player, foe } = fight();
    expect(player.position.x).toBeCloseTo(5213, 1);
    foe.setPosition(5217, 5170, 10);
    // The chase resumes only after the running swing has ended. With the foe at 5217 the same 2
    // metres of reach put the player at 5215.
    player.noted.endMotion();
    stage.play(1);
    expect([player.position.x, player.noted.count('swing')]).toEqual([expect.closeTo(5215, 1), 2]);
    expect(stage.server.stopChar).not.toHaveBeenCalled();
  });

  // The flag tells whether the attack is still the active command one frame later. Where it is
  // true, the swing runs on until its motion ends; either way no second swing follows.
  test.each<[string, boolean, (fight: Fight) => void]>([
    ['a new order', true, ({ player }) => player._stop()],
    ["the target's death", true, ({ foe }) => foe._die()],
    ["the target's leaving", false, ({ foe }) => GZM.removeObject(foe)],
    ['a stun', false, ({ player }) => player._holdStunned()],
  ])('%s ends it; the swing is finished first: %s', (_, finishes, happen) => {
    const now = fight();
    happen(now);
    frame();
    expect(now.player.activeCmd === now.attack).toBe(finishes);
    now.player.noted.endMotion();
    frame();
    expect([now.player.isIdle(), now.player.noted.count('swing')]).toEqual([true, 1]);
  });

  test('a wall between them ends it, with one halt', () => {
    const player = stage.spawn(new MyCharacter(), 5225, 5200);
    player._attackObj(stage.spawn(new MobObject(), 5235, 5200).ref);
    stage.play(3);
    expect([player.isIdle(), player.noted.count('swing')]).toEqual([true, 0]);
    expect(stage.server.stopChar).toHaveBeenCalledOnce();
  });

  test.each([
    ['never ends', 4, false],
    ['ends at once', 8, true],
  ])('a swing that %s keeps a pace', (_, swings, endsAtOnce) => {
    const { player } = fight();
    // Ends the attack that `fight` began, so that its swing is not counted once the notes are
    // emptied.
    player._holdStunned();
    player.noted.notes.length = 0;
    // Index 2 is the foe, the second object that `fight` spawns.
    player._attackObj(GZM.findByServerObjectIdx(2)!.ref);
    stage.play(10.5, 60, () => {
      if (endsAtOnce) player.noted.endMotion();
      // Ends each swing once only; the next swing sets a new callback. Eight swings in 10.5
      // seconds make about one every 1.3 seconds, though each motion ends at once.
      player.noted.endMotion = () => {};
      return false;
    });
    expect(player.noted.count('swing')).toBe(swings);
  });
});
