/*
 * Opens the room of effects twice: once with some files withheld, to see that the rest still play
 * and each loss is told once, and once to show and clear the effects six times over. After each
 * clearing the renderer's memory counts and the scene's children are noted, and all six notes must
 * be equal.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Game, openGame } from '../support/openGame';
import { openRoom } from '../support/openRoom';

let game: Game;

beforeAll(async () => {
  game = await openGame({ path: '/appversion', browser: { viewport: { width: 480, height: 270 } } });
});
afterAll(() => game?.close());

test('without some of their files the other effects play, and bolts still hit', async () => {
  const missing = ['CAMPFIRE.PTL', 'CRYSTAL.QMS', 'CRYSTAL.QMO', 'SMOKE.DDS', 'GATE.EFT', 'BOLT.EFT'];
  const { page, lines } = await openRoom(game, 'effects', missing);
  await page.waitForFunction(() => effects.hits > 3);
  for (const name of missing) {
    // However many effects asked for it.
    const told = lines.filter((line) => line.startsWith('TORVLoader') && line.includes(name));
    expect(told, name).toHaveLength(1);
  }
  expect(await page.evaluate(() => effects.effects.filter(({ isPlaying }) => isPlaying).length)).toBeGreaterThan(3);
  // A withheld file is expected to leave a 404 among the errors; anything else there fails the
  // test.
  expect(game.errors.filter((error) => !error.includes('404'))).toEqual([]);
  await page.close();
});

test('effects that are taken away leave nothing behind, also when they are still on their way', async () => {
  const { page } = await openRoom(game, 'effects');
  const left = await page.evaluate(async () => {
    // Resolves after the given number of animation frames, by asking for one and then for the
    // remaining count less one.
    const frames = (count: number): Promise<void> =>
      new Promise((done) => requestAnimationFrame(() => (count > 1 ? frames(count - 1).then(done) : done())));
    const { info } = renderer as never as { info: { memory: object } };
    effects.clear();
    // Bolts shot before the clearing must land first, or their nodes would be counted into the
    // idle scene.
    while (effects.hits < effects.shots) await frames(1);
    const idle = scene.children.length;
    const rounds: object[] = [];
    for (let round = 0; round < 6; round++) {
      const shown = new Promise<void>((done) => effects.show(done));
      // The last one is left at once.
      if (round < 5) await shown.then(() => frames(20));
      // In the sixth round this runs while the effects may still be loading; awaiting shown
      // afterwards also proves that the callback comes despite the clearing.
      effects.clear();
      await shown;
      // Bolts in the air still land, and strike sparks.
      while (effects.hits < effects.shots || scene.children.length > idle) await frames(1);
      // The spread copies the numbers, since the renderer goes on changing the same memory object.
      rounds.push({ ...info.memory, nodes: scene.children.length });
    }
    return rounds;
  });
  expect(new Set(left.map((round) => JSON.stringify(round))).size, JSON.stringify(left)).toBe(1);
  await page.close();
});
