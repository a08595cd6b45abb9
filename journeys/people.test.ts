/*
 * Shows three troupes in turn in the page, three rounds over, and compares what the renderer still
 * holds after each clearing. A round's memory counters and the scene's child count are kept as one
 * JSON string, so that any difference between the last two rounds fails the test.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Game, openGame } from './support/openGame';
import { openRoom } from './support/openRoom';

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
        // The pawns' flags and the loader's own queues must both run dry, or the count would miss
        // what is still on its way.
        while (GZM.pawns.some((pawn) => pawn.isLoading) || TORVLoader.inflight + TORVLoader.parseBacklog() > 0)
          await frame();
        await frame().then(frame);
      }
      people.stage!.clear();
      await frame().then(frame);
      rounds.push(JSON.stringify({ ...info.memory, nodes: scene.children.length }));
    }
    return rounds;
  });
  // The first round brings what is shared for good.
  expect(left[2]).toBe(left[1]);
  expect(game.errors).toEqual([]);
});
