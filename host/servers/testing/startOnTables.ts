import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { writeTables } from '#sampleworld/tables/writeTables';
import { type GameServers, startGameServers } from '../startGameServers';
import type { ZoneOptions } from '../zone/ZoneServer';

/** The servers on the sample world's tables alone, which are written in a moment; `alter` may change the files first. */
export async function startOnTables(
  password: string,
  options: ZoneOptions = {},
  alter?: (world: string) => Promise<void>,
): Promise<GameServers> {
  const world = await mkdtemp(join(tmpdir(), 'tables-'));
  try {
    await writeTables(world);
    await alter?.(world);
    return await startGameServers(password, { ...options, world });
  } finally {
    await rm(world, { recursive: true });
  }
}
