/*
 * Starts whole game servers on sample tables, some with files altered first, and checks what the
 * files in a world's folder do to play. Both tests go through the one table set that the process
 * shares, so each closes its servers before it ends; otherwise a later start with other tables
 * would be rejected.
 */
import { rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { LIST_NPC } from '#sampleworld/tables/npcs/npcs';
import { ITEMTYPE } from '#src/constants/items';
import { ITEM_TABLE_PATHS, TABLE_PATHS } from '#src/datamanagers/dataPaths';
import { NPC_DATA } from '#src/loaders/columns';
import type { GameServers } from '../startGameServers';
import { startOnTables } from '../testing/startOnTables';

const start = (alter?: (world: string) => Promise<void>) => startOnTables('secret', { speed: 0 }, alter);
const attackOf = ({ zone }: GameServers) => zone.zones.creatures[0].figures.attack;

const FIERCE = 777;
/**
 * Changes the attack in every row, so the check holds whichever kind the first creature is.
 */
const fiercer = (world: string) =>
  writeFile(
    join(world, TABLE_PATHS.list_npc),
    encodeDataTable(LIST_NPC.map((row) => row.with(NPC_DATA.ATTACK, FIERCE))),
  );

afterEach(() => void vi.restoreAllMocks());

test('servers play by the files of their folder, and those of one process never by two sets at once', async () => {
  const warn = vi.spyOn(console, 'warn');
  const [one, two] = await Promise.all([start(), start()]);
  await one.close();
  // Server two still holds the tables, so a folder with another digest is refused.
  await expect(start(fiercer)).rejects.toThrow('a process of its own');
  expect(attackOf(two)).not.toBe(FIERCE);
  await two.close();

  // With both closed nobody uses the old set, and the new one may replace it.
  const other = await start(fiercer);
  expect(attackOf(other)).toBe(FIERCE);
  await other.close();
  expect(warn).not.toHaveBeenCalled();
});

test('a missing or unreadable table costs only what it holds, and is named once', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const weapons = ITEM_TABLE_PATHS[ITEMTYPE.WEAPON];
  const games = await start(async (world) => {
    await rm(join(world, TABLE_PATHS.list_npc));
    await writeFile(join(world, weapons), 'no table');
  });
  const kinds = games.accounts.find('player')!.characters[0].bag.slots.map((item) => item?.itemType);
  await games.close();
  expect(kinds).toContain(ITEMTYPE.ARMOR);
  expect(kinds).not.toContain(ITEMTYPE.WEAPON);
  // One warning joins both paths in the order they were read: plain tables before items.
  expect(warn.mock.calls).toEqual([[expect.stringContaining(`${TABLE_PATHS.list_npc}, ${weapons}`)]]);
});
