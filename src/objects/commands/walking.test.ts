/*
 * Walks actors over a small built map and checks where they end, how the walk ended and what the
 * server was told. Most distances rest on a speed of 5.5 m a second, so an expected place is the
 * start plus 5.5 for each second walked. The cases vary the frame rate, let the game step fall
 * behind the clock, hide the page while orders arrive, and bring a flying rider down. Each test
 * opens a new stage, so actors and server calls do not carry over.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { doom, spareAll } from '#src/helpers/dispatch/combat/death';
import { stopEventCombat } from '#src/helpers/dispatch/combat/stopEventCombat';
import { takeSpeed } from '#src/helpers/dispatch/zone/movement';
import { stand, zoneFiles } from '../../maps/testing/testZone';
import { ActorObject } from '../ActorObject';
import { CharObject } from '../CharObject';
import { MobObject } from '../MobObject';
import { MyCharacter } from '../MyCharacter';
import { NpcObject } from '../NpcObject';
import { openStage } from '../testing/stage';

type Place = readonly [x: number, y: number, z: number];

const [BRIDGE, WALL, PLATE] = [0, 1, 2];
/** On ground 10 m high: a deck 4.25 m above it, a wall from y = 5194 to 5206, and steps of 0.75 m and 1.25 m. */
const BUILDINGS = [
  stand(BRIDGE, 5200, 5200, 10),
  stand(WALL, 5230, 5200, 11.5),
  stand(PLATE, 5200, 5240, 10.5),
  stand(PLATE, 5240, 5240, 11),
];

let stage: ReturnType<typeof openStage>;
beforeEach(() => {
  // The second tile begins at x = 5280 and has no ground until the stage loads it, which the tests
  // about late ground rely on.
  stage = openStage(zoneFiles('ONE', { '32_32': { buildings: BUILDINGS }, '33_32': {} }));
});

function put<Actor extends ActorObject>(actor: Actor, [x, y, z]: Place) {
  const spawned = stage.spawn(actor, x, y);
  // Spawning takes no height. It is set afterwards, because the same x and y can mean the deck of
  // the bridge or the ground beneath it.
  spawned.setPosition(x, y, z);
  return spawned;
}

/** Walks until the walk ends, and tells how. */
function walk(actor: ActorObject, x: number, y: number, fps: number) {
  // This value remains if neither event comes within 30 seconds, so a walk that hangs fails the
  // comparison instead of passing as an arrival.
  let end = 'never';
  actor
    ._moveTo(x, y)
    .on('finish', () => (end = 'finish'))
    .on('blocked', () => (end = 'blocked'));
  const seconds = stage.play(30, fps, () => end !== 'never');
  return { end, seconds };
}

/**
 * One digit allows a difference of less than 0.05 m.
 */
const near = (place: Place, digits = 1) => place.map((value) => expect.closeTo(value, digits));

// At 2 frames a second a single step covers 2.75 m, at 144 about 4 cm. The long steps are the ones
// that could skip a ledge or a wall.
describe.each([2, 30, 60, 144])('at %i frames a second', (fps) => {
  test.each<[string, Place, Place]>([
    ['down a slope', [5200, 5155, 10], [5200, 5140, 4]],
    ['halfway down a slope', [5200, 5155, 10], [5200, 5148.75, 7]],
    ['along a slope and up it', [5180, 5145, 4], [5220, 5155, 10]],
    ['under a bridge', [5190, 5201, 10], [5203, 5201, 10]],
    ['over a bridge', [5195, 5201, 14.25], [5205, 5201, 14.25]],
    ['off a bridge', [5200, 5201, 14.25], [5210, 5201, 10]],
    ['up a step', [5190, 5240, 10], [5200, 5240, 10.75]],
    ['along a wall and around its end', [5229, 5196, 10], [5231, 5220, 10]],
  ])('the player walks %s, and reports the halt', (_, from, to) => {
    const player = put(new MyCharacter(), from);
    expect(walk(player, to[0], to[1], fps).end).toBe('finish');
    expect(player.position.toArray()).toEqual(near(to));
    // The comparison is exact, unlike the one above: the server must get the very place where the
    // player stands, and get it once.
    expect(stage.server.stopChar.mock.calls).toEqual([[player.position.x, player.position.y]]);
    expect(player.noted.notes.at(-1)).toBe('idle');
  });

  test('a wall stops the player, and nobody whom the server sends', () => {
    const player = put(new MyCharacter(), [5225, 5200, 10]);
    expect(walk(player, 5235, 5200, fps).end).toBe('blocked');
    // The wall stands at x = 5230, and the player has to halt more than a quarter of a metre
    // before it.
    expect(player.position.x).toBeLessThan(5229.75);
    expect(player.moveBlockedRun).toBe(1);

    expect(walk(put(new CharObject(), [5225, 5200, 10]), 5235, 5200, fps).end).toBe('finish');
    // The single call is the player's own halt; the other character went through the wall and
    // reported nothing.
    expect(stage.server.stopChar).toHaveBeenCalledOnce();
  });

  // This plate rises 1.25 m, above the 1 m that a step climbs. The one in the table above rises
  // 0.75 m and is climbed.
  test('a ledge higher than a step is not climbed', () => {
    const player = put(new MyCharacter(), [5230, 5240, 10]);
    walk(player, 5240, 5240, fps);
    expect(player.position.z).toBeCloseTo(10);
  });

  test('the player waits for ground that is late, and gives up where none comes', () => {
    const player = put(new MyCharacter(), [5275.1, 5200, 10]);
    const move = player._moveTo(5290, 5200);
    // The edge is 4.9 m away, so the player gets there in about 0.9 seconds and waits out the
    // remaining two, which is not yet long enough to give up.
    stage.play(3, fps);
    expect([player.activeCmd, player.position.x < 5280]).toEqual([move, true]);
    expect(stage.server.stopChar).not.toHaveBeenCalled();
    stage.loadAll();
    stage.play(3, fps);
    expect(player.position.toArray()).toEqual(near([5290, 5200, 10]));

    // No tile lies beyond y = 5280 here, so this wait cannot be rescued and ends as blocked in the
    // fourth second.
    player.setPosition(5290, 5279.5, 10);
    const { end, seconds } = walk(player, 5290, 5290, fps);
    expect([end, Math.floor(seconds)]).toEqual(['blocked', 3]);
    expect(stage.warn).toHaveBeenCalledTimes(2);
  });

  test('who walks where no ground is yet stands on it when it comes', () => {
    const stroller = stage.spawn(new MobObject(), 5300, 5200);
    stroller._moveTo(5320, 5200);
    stage.play(1, fps);
    stage.loadAll();
    stage.play(4, fps);
    // The height of 10 shows that the stroller was put on the ground once that had loaded.
    expect(stroller.position.toArray()).toEqual(near([5320, 5200, 10]));
    expect(stage.warn).not.toHaveBeenCalled();
  });

  test('a patrol at 50 cm/s arrives where it was sent, on time', () => {
    const guard = put(new MobObject(), [5210, 5170, 10]);
    guard.moveSpeed = 50;
    // The way is 3 m by 4 m, thus 5 m long, and takes 10 seconds at half a metre a second.
    const { seconds } = walk(guard, 5213, 5174, fps);
    expect(Math.abs(seconds - 10)).toBeLessThan(0.04);
    expect(Math.hypot(guard.position.x - 5213, guard.position.y - 5174)).toBeLessThan(0.0101);
  });
});

test.each<[string, Place, Place, string]>([
  ['past the end of a wall', [5229, 5190, 10], [5232, 5209, 10], 'finish'],
  ['into a wall', [5222, 5196, 10], [5236, 5202, 10], 'blocked'],
  ['up a steep rise', [5200, 5146, 4], [5200, 5155, 10], 'finish'],
])('the same click %s ends at the same place, however long the frames are', (_, from, [x, y], how) => {
  const ends = [2, 5, 8, 30, 60, 144].map((fps) => {
    const player = put(new MyCharacter(), from);
    const { end } = walk(player, x, y, fps);
    // The player is taken away so that the next frame rate starts without it.
    GZM.removeObject(player);
    expect(end).toBe(how);
    // Places are rounded to 5 cm and joined into one string, so that equal ends collapse into a
    // single entry of the set.
    return [end, ...player.position.toArray().map((value) => Math.round(value * 20) / 20)].join(' ');
  });
  expect(new Set(ends)).toHaveLength(1);
});

test('where the game steps more slowly than the clock, a walk keeps pace, and catches up without a jump', () => {
  const player = put(new MyCharacter(), [5210, 5170, 10]);
  // The last argument is the time that the game steps in each frame, at most 0.1 seconds, while
  // the clock moves on by the whole frame.
  const walked = (seconds: number, fps: number, order = () => false) => {
    const before = player.position.x;
    stage.play(seconds, fps, order, Math.min(1 / fps, 0.1));
    return player.position.x - before;
  };
  // As a held button or stick does it
  const reorder = () => !player._moveTo(5260, 5170);
  // Ten frames of 0.2 seconds step the game by just 1 second, or 5.5 m. Keeping pace with the
  // clock gives 10.45 m, though a new order comes in every frame.
  expect(walked(2, 5, reorder)).toBeCloseTo(5.5 * 1.9);
  // One frame of two seconds
  expect(walked(2, 0.5)).toBeLessThan(1.4);
  // The long frame and these two seconds make 4 seconds, or 22 m. About 1.375 m of that was walked
  // in the long frame, which leaves 20.625.
  expect(walked(2, 60)).toBeCloseTo(5.5 * 4 - 1.375, 0);
});

test('after a long frame a player who steers does not outrun the server, which knows only the last order', () => {
  const player = put(new MyCharacter(), [5160, 5170, 10]);
  // Each order leads 6 m ahead of where the player is now. The negation yields false, which keeps
  // the stage playing.
  const steer = () => !player._moveTo(player.position.x + 6, 5170);
  stage.play(1, 60, steer);
  // A single frame of 10 seconds, of which the game steps 0.1. Caught up in full, it would be
  // worth 55 m.
  stage.play(10, 0.1, steer, 0.1);
  const { x } = player.position;
  stage.play(4, 60, steer);
  // Four seconds are worth 22 m, and the debt may add no more than the 6 m that the last order led
  // ahead.
  expect(player.position.x - x).toBeLessThan(5.5 * 4 + 6.1);
});

test.each<[string, goal: number, orders: [second: number, x: number][], there: number]>([
  ['was on the way', 5250, [], 5250],
  ['stood, and was sent away', 5200, [[25, 5150]], 5172.5],
  ['was on the way, and turned', 5230, [[25, 5180]], 5202.5],
  [
    'ran to and fro',
    5200,
    [
      [3, 5250],
      [8, 5190],
      [28, 5250],
    ],
    5201,
  ],
])('who %s while the page was hidden is in place when it is seen again, and goes on', (_, goal, orders, there) => {
  const other = put(new CharObject(), [5200, 5170, 10]);
  other._moveTo(goal, 5170);
  stage.play(1);
  stage.page.hidden = true;
  let now = 0;
  // The closing entry just runs the clock to second 30; its x of 0 gives no order. In the last
  // case the walk reaches 5227.5 by second 8, is back at 5190 before second 28, and has made 11 m
  // by second 30: 5201.
  for (const [second, x] of [...orders, [30, 0]]) {
    stage.wait(second - now);
    now = second;
    if (x) other._moveTo(x, 5170);
  }
  stage.page.hidden = false;
  other.followUnseen();
  expect(other.position.x).toBeCloseTo(there);
  stage.play(1);
  // This is 0 for whoever has already arrived, and then the last second must not move them.
  const ahead = Math.sign((orders.at(-1)?.[1] ?? goal) - there);
  expect(other.position.x).toBeCloseTo(there + 5.5 * ahead);
});

// The kinds are swapped so that one of the two is the player's own character in either round.
describe.each([
  ['the player', MyCharacter, CharObject],
  ['somebody else', CharObject, MyCharacter],
])('while the page was hidden, %s was stopped', (_, Kind, OtherKind) => {
  afterEach(spareAll);

  type Deed = (one: CharObject, other: CharObject) => unknown;
  test.each<[string, setOut: Deed, stop: Deed]>([
    ['by a stun', (one) => one._moveTo(5250, 5170), (one) => one._holdStunned()],
    ['by an event', (one) => one._moveTo(5250, 5170), (one) => stopEventCombat(one)],
    ['by death, just as it arrived', (one) => one._moveTo(5222, 5170), (one) => doom(one)],
    ["by its foe's death", (one, foe) => one._attackObj(foe.ref), (_, foe) => doom(foe)],
    [
      'as a cart slowed down and set it down',
      (one, driver) => {
        driver.driving = true;
        one.setBackSeatOf(driver);
        driver._moveTo(5200, 5170);
      },
      (one, driver) => {
        // The driver has come from 5244 to 5222 by now. The new speed may count only from here on:
        // at 1 m a second the remaining 22 m outlast the test, so it is still driving at the end.
        takeSpeed(driver, 100, MC!);
        one.setBackSeatOf(null);
      },
    ],
  ])('%s, and is still there', (_, setOut, stop) => {
    const [one, other] = [put(new Kind(), [5200, 5170, 10]), put(new OtherKind(), [5244, 5170, 10])];
    const talk = vi.fn();
    setOut(one, other);
    // A walk that was stopped has not arrived, so whatever hung on its finish must not happen. The
    // passenger of the cart has no order of its own to listen to.
    one.nextCmd?.on('finish', talk);
    stage.play(1);
    stage.page.hidden = true;
    // One second seen and three unseen make 22 m, hence 5222 in every case. The ten seconds after
    // the stop must add nothing.
    stage.wait(3);
    stop(one, other);
    stage.wait(10);
    stage.page.hidden = false;
    for (const each of [one, other]) each.followUnseen();
    stage.play(1);
    expect([one.position.x, talk.mock.calls]).toEqual([expect.closeTo(5222), []]);
    // The driver drives on.
    expect(other.isIdle()).toBe(!other.driving);
  });
});

test.each([
  ['leads to a place', (player: MyCharacter) => player._moveTo(5250, 5170), 5216.5],
  // The server knows only where that was when the player set out.
  [
    'follows somebody who goes on unseen',
    (player: MyCharacter) => {
      const friend = put(new CharObject(), [5210, 5170, 10]);
      player._moveToObj(friend.ref);
      friend._moveTo(5250, 5170);
    },
    5210,
  ],
])(
  'an order that still waits when the page is hidden, and %s, is followed from then until a stun',
  (_, order, there) => {
    const player = put(new MyCharacter(), [5200, 5170, 10]);
    stage.page.hidden = true;
    // The moment is kept in seconds while the clock gives milliseconds.
    ActorObject.hiddenSince = performance.now() / 1000;
    order(player);
    // Three seconds are worth 16.5 m, enough to reach the friend's old place 10 m away but not a
    // goal at 5250.
    stage.wait(3);
    player._holdStunned();
    expect(player.position.x).toBeCloseTo(there);
  },
);

test('a slide that gets no nearer is given up', () => {
  // A round tower, with the goal in its middle.
  vi.spyOn(GZM.map!, 'isMoveBlocked').mockImplementation((x, y, _z, toX, toY) => {
    // A step is blocked when more than nine tenths of its length leads towards the middle. One
    // metre straight in is refused; a slanting metre that gains 0.8 passes, so the player keeps
    // sliding.
    return Math.hypot(toX - x, toY - y) * 0.9 < Math.hypot(x - 5200, y - 5170) - Math.hypot(toX - 5200, toY - 5170);
  });
  const player = put(new MyCharacter(), [5210, 5170, 10]);
  const move = player._moveTo(5200, 5170);
  stage.play(2, 60, () => {
    // Thrown back as fast as it gains.
    player.position.x = 5210;
    return move.isComplete;
  });
  expect(move.blocked).toBe(true);
});

test('a new order ends a walk without a word, and an order at the goal gets the rest of the frame', () => {
  const player = put(new MyCharacter(), [5210, 5170, 10]);
  const ended = vi.fn();
  player._moveTo(5250, 5170).on('finish', ended).on('blocked', ended);
  stage.play(1, 1);
  // After the first second the player is at 5215.5. The metre left takes about 0.18 seconds, and
  // the order given on arrival uses the remaining 4.5 m of that frame to go north.
  player._moveTo(5216.5, 5170).on('finish', () => player._moveTo(5216.5, 5190));
  stage.play(1, 1);
  expect(player.position.toArray()).toEqual(near([5216.5, 5174.5, 10]));
  expect([ended.mock.calls, stage.server.stopChar.mock.calls, player.noted.count('idle')]).toEqual([[], [], 0]);
});

test('a walk to somebody out of sight heads for where they were, and keeps its distance once they are seen', () => {
  const player = put(new MyCharacter(), [5210, 5170, 10]);
  // Nobody with this index is on the stage yet, so the reference has just the place it was given
  // to lead to.
  player._moveToObj(GZM.getRefByServerObjectIdx(9, { x: 5240, y: 5170, z: 0 }));
  stage.play(1);
  stage.spawn(new NpcObject(), 5235, 5170, { serverObjectIdx: 9 });
  stage.play(5);
  // The player turns from the remembered 5240 to the real 5235 and stops 2.5 m short of it.
  expect(player.position.toArray()).toEqual(near([5232.5, 5170, 10]));
  expect(player.direction).toBeCloseTo(Math.PI / 2);
});

test('a flying rider holds its height over a drop, and sinks when it stops', () => {
  vi.stubGlobal('MountData', { flies: () => true });
  const rider = put(new CharObject(), [5200, 5201, 14.25]);
  // Any number above 0 will do, since the stub lets every mount fly.
  rider.setMount(7);
  walk(rider, 5210, 5201, 60);
  stage.play(0.5);
  // Half a second at 6 m a second is 3 m; one more frame of a sixtieth makes it 3.1 below the
  // deck. The idle motion has to wait for the touchdown.
  expect([rider.position.z, rider.noted.count('idle')]).toEqual([expect.closeTo(11.15), 0]);
  stage.play(0.5);
  expect([rider.position.z, rider.noted.count('idle')]).toEqual([10, 1]);

  // On a hidden page its stop is no frame's work.
  rider.setPosition(5200, 5201, 14.25);
  stage.page.hidden = true;
  rider._moveTo(5210, 5201);
  stage.wait(5);
  rider._holdStunned();
  stage.page.hidden = false;
  // The 10 m were covered during the hidden wait, so this second is all for sinking, and 4.25 m
  // take about 0.7 of it.
  stage.play(1);
  expect(rider.position.toArray()).toEqual(near([5210, 5201, 10]));
});
