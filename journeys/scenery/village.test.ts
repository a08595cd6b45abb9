/*
 * Opens the village room twice. The first time some files are withheld, and the map must still
 * hold its objects, all visible, with one loader message for each loss. The second time the
 * village is loaded and released six times, the last time without waiting for it, and the memory
 * counts, the running animation players and the scene's nodes must come out the same after every
 * round.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Game, openGame } from '../support/openGame';
import { openRoom } from '../support/openRoom';

let game: Game;

beforeAll(async () => {
  game = await openGame({ path: '/appversion' });
});
afterAll(() => game?.close());

test('a village whose files are partly missing stands there all the same', async () => {
  const missing = ['COTTAGE1.QMS', 'OBJECTLIGHTMAPDATA.LIT', 'BANNER.QMO', 'PENNANT.DDS', 'WALK.QMO', 'LOGIN01.QMO'];
  const { page, lines } = await openRoom(game, 'village', missing);
  const seen = await page.evaluate(() => {
    const { objects } = village.map!;
    return { objects: objects.length, hidden: objects.filter(({ visible }) => !visible).length };
  });
  // Guards the next check, which a map without objects would pass as well.
  expect(seen.objects).toBeGreaterThan(50);
  expect(seen.hidden).toBe(0);
  for (const name of missing) {
    const told = lines.filter((line) => line.startsWith('TORVLoader') && line.includes(name));
    expect(told, name).toHaveLength(1);
  }
  expect(game.errors.filter((error) => !error.includes('404'))).toEqual([]);
  await page.close();
});

test('a village that is left leaves nothing behind, also when it is still on its way', async () => {
  const { page } = await openRoom(game, 'village');
  // As text, because the test runner would rewrite the import.
  await page.evaluate(`import('/src/platform/scene/AnimationHandler.ts').then((it) => Object.assign(globalThis, it))`);
  const left = await page.evaluate(async () => {
    const { AnimationHandler } = globalThis as never as { AnimationHandler: Record<string, (player: object) => void> };
    const players = new Set<object>();
    const { play, stop } = AnimationHandler;
    // Play and stop are replaced on the shared object, so that the set holds those who have
    // started and not yet stopped; one that starts twice counts once.
    AnimationHandler.play = (player) => {
      players.add(player);
      play(player);
    };
    AnimationHandler.stop = (player) => {
      players.delete(player);
      stop(player);
    };
    const frames = (count: number): Promise<void> =>
      new Promise((done) => requestAnimationFrame(() => (count > 1 ? frames(count - 1).then(done) : done())));
    // Waits until no file is in flight or left to parse, then three frames more for what the last
    // of them set going.
    const quiet = async () => {
      while (TORVLoader.inflight > 0 || TORVLoader.parseBacklog() > 0) await frames(1);
      await frames(3);
    };
    // All waters share these for the page's life; each reaches the graphics card when its turn comes.
    await quiet();
    const drawer = renderer as never as { initTexture(texture: object): void; info: { memory: object } };
    // Uploaded ahead of the rounds; otherwise the texture count would rise in whichever round
    // first drew a given frame.
    for (const frame of OceanBlock.frames) drawer.initTexture(frame);
    const rounds: object[] = [];
    for (let round = 0; round < 6; round++) {
      // The last one is left at once.
      if (round < 5) await new Promise<void>((done) => village.load(done));
      else village.load(() => {});
      // Gives a loaded village time to be drawn and so to reach the graphics card, while the sixth
      // is released three frames into its loading.
      await frames(3);
      village.release();
      // Files asked for before the release may still arrive, and what they bring has to be counted
      // too.
      await quiet();
      rounds.push({ ...drawer.info.memory, players: players.size, nodes: scene.children.length });
    }
    return rounds;
  });
  // Six equal texts leave one entry in the set; if they differ, the message shows all the rounds.
  expect(new Set(left.map((round) => JSON.stringify(round))).size, JSON.stringify(left)).toBe(1);
  await page.close();
});
