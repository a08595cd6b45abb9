/*
 * Tests pawns in two rooms. In the first, troupes come and go for three rounds, and the memory
 * counts and scene nodes of the last two must match. In the second, riders are seated on several
 * mounts and the animations are stepped by hand at three frame rates, measuring how far a rider
 * strays from its hold and how much its upper body jumps between two frames.
 */
import type * as THREE from 'three';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { CharPawn } from '#src/pawns/avatar/CharPawn';
import { type Game, openGame } from '../support/openGame';
import { openRoom } from '../support/openRoom';

let game: Game;

beforeAll(async () => {
  game = await openGame({ path: '/appversion', browser: { viewport: { width: 320, height: 180 } } });
});
afterAll(() => game?.close());

test('villagers, creatures and things that come and go leave nothing on the graphics card', async () => {
  const { page } = await openRoom(game, 'people');
  const left = await page.evaluate(async () => {
    const frame = () => new Promise(requestAnimationFrame);
    const { info } = renderer as never as { info: { memory: object } };
    const rounds: string[] = [];
    for (let round = 0; round < 3; round++) {
      for (const troupe of ['Villagers', 'Creatures', 'Things']) {
        people.show(troupe);
        while (GZM.pawns.some((pawn) => pawn.isLoading) || TORVLoader.inflight + TORVLoader.parseBacklog() > 0)
          await frame();
        await frame().then(frame);
      }
      people.stage!.clear();
      await frame().then(frame);
      // Kept as text, which fixes the numbers of this moment; the memory object itself goes on
      // changing.
      rounds.push(JSON.stringify({ ...info.memory, nodes: scene.children.length }));
    }
    return rounds;
  });
  // The first round brings what is shared for good.
  expect(left[2]).toBe(left[1]);
  expect(game.errors).toEqual([]);
});

test('on the riding bench, hands and feet hold and nobody is jolted, at any frame rate', async () => {
  const { page } = await openRoom(game, 'riding');
  const rides = await page.evaluate(async () => {
    const [PELVIS, HEAD, LEFT_HAND, LEFT_FOOT] = [0, 4, 8, 15];
    // The page's frames still come, but without the cost of drawing them.
    Object.assign(renderer, { render() {} });
    const slider = document.querySelector<HTMLInputElement>('input[type=range]')!;
    const press = (name: string) =>
      [...document.querySelectorAll('button')].find((it) => it.textContent === name)!.click();
    const found = [];
    for (const name of ['Aurelia', 'Lucky Girl', 'Ember Scorpion', 'Cart']) {
      riding.show(name);
      const [pawn, passenger] = GZM.pawns as CharPawn[];
      const { mount, cart } = pawn.riding;
      for (const isTravelling of [true, false]) {
        riding.travel(isTravelling);
        const isSeated = () => mount.reference || (cart.body && pawn.riding.seatPose && passenger.riding.seatPose);
        // At least one frame passes before the first look, so that the change of travel can take
        // hold.
        do await new Promise(requestAnimationFrame);
        while (!isSeated() || TORVLoader.inflight + TORVLoader.parseBacklog() > 0);
      }
      // The clone just supplies a vector to write into, as THREE is imported here for its types
      // alone.
      const placeOf = (node: THREE.Object3D) => node.getWorldPosition(node.position.clone());
      const bone = (index: number) => placeOf(pawn.skel!.bones[index]);
      // With a passenger, the distance from its root to the nearest seat of the cart; otherwise,
      // the distance from the rider's foot or hand to the point on the mount where it belongs.
      const metresOff = () => {
        if (passenger)
          return Math.min(
            ...cart.body!.skel.dummies.map((seat) => placeOf(seat).distanceTo(passenger.rootObj.position)),
          );
        const { feet, grips } = mount.seatRow!;
        // An entry holds the index of a bone of the mount, then the point's three coordinates in
        // that bone's space. Feet are preferred to grips where the row has both.
        const [held, ...point] = (feet ?? grips)![0];
        const contact = mount.body!.skel.bones[held].localToWorld(bone(PELVIS).fromArray(point));
        return contact.distanceTo(bone(feet ? LEFT_FOOT : LEFT_HAND));
      };
      // Measured in the pawn's own space, so that moving and turning as a whole do not count as a
      // jolt.
      const spine = () => pawn.rootObj.worldToLocal(bone(HEAD)).sub(pawn.rootObj.worldToLocal(bone(PELVIS)));

      // Nothing is awaited from here to the end of the rates, so no frame of the page's own slips
      // in between the steps.
      for (const rate of [30, 60, 144]) {
        slider.value = String(rate);
        slider.dispatchEvent(new Event('input'));
        AnimationHandler.update(1);
        let [off, jolt] = [0, 0];
        // The way leads to and fro, so it has turns too.
        for (const event of ['Travel', 'Ledge', 'Ledge', 'Rest', 'Teleport', 'Teleport']) {
          press(event);
          // One second for each event: 30 steps of 1/30 at the lowest rate, 144 steps of 1/144 at
          // the highest.
          for (let frame = 0; frame < rate; frame++) {
            const [before, seat] = [spine(), mount.seatRow];
            AnimationHandler.update(1 / rate);
            off = Math.max(off, metresOff());
            // A creature that stands up to rest does so from one frame to the next, and its rider changes seats with it.
            if (mount.seatRow === seat) jolt = Math.max(jolt, spine().distanceTo(before));
          }
        }
        found.push({ name, rate, off, jolt });
      }
    }
    return found;
  });
  // Asked as "not below" instead of "above", so that a NaN from a broken pose is reported too.
  expect(rides.filter(({ off, jolt }) => !(off < 0.05 && jolt < 0.15))).toEqual([]);
  expect(game.errors).toEqual([]);
});
