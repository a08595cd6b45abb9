import { afterAll, vi } from 'vitest';
import type { ZoneOptions } from '../zone/ZoneServer';
import { joinZone } from './joinZone';
import { startOnTables } from './startOnTables';

/** The game with two players in the village, Ann and Bob of the staff, for as long as a test file runs. */
export async function openVillage(options: ZoneOptions) {
  vi.spyOn(console, 'log').mockReturnValue();
  const games = await startOnTables('secret', options);
  const ann = await joinZone(games, 'player', 'secret');
  const bob = await joinZone(games, 'staff', 'secret');
  afterAll(async () => {
    for (const { client } of [ann, bob]) client.end();
    await games.close();
  });
  return { games, ann, bob };
}
