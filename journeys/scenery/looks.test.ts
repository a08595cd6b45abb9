/*
 * Shows three troupes one after another, clears the stage, and notes the geometries on the
 * graphics card and the count of animations. Three such rounds are run, and the last two must
 * agree.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Game, openGame } from '../support/openGame';
import { openRoom } from '../support/openRoom';

let game: Game;

beforeAll(async () => {
  game = await openGame({ path: '/appversion', browser: { viewport: { width: 320, height: 180 } } });
});
afterAll(() => game?.close());

test('looks that come and go leave nothing on the graphics card, and nothing playing', async () => {
  const { page } = await openRoom(game, 'looks');
  const left = await page.evaluate(async () => {
    const frame = () => new Promise(requestAnimationFrame);
    const { info } = renderer as never as { info: { memory: { geometries: number } } };
    const rounds: number[][] = [];
    for (let round = 0; round < 3; round++) {
      for (const troupe of ['Splendour', 'Stalls', 'Stealth']) {
        looks.show(troupe);
        for (let quiet = 0; quiet < 5; quiet++) {
          await frame();
          // The loop's own step turns this 0 into 1, so four calm frames have to follow a busy one
          // before the next troupe comes on.
          if (GZM.pawns.some((pawn) => pawn.isLoading) || TORVLoader.inflight + TORVLoader.parseBacklog()) quiet = 0;
        }
      }
      looks.stage!.clear();
      // Two frames pass before counting, so that what the clearing sets going can take effect.
      await frame().then(frame);
      rounds.push([info.memory.geometries, AnimationHandler.count]);
    }
    return rounds;
  });
  // The first round brings what is shared for good.
  expect(left[2]).toEqual(left[1]);
  expect(game.errors).toEqual([]);
});
