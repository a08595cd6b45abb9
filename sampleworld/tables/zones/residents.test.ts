/*
 * Holds tables that are kept by hand in step with each other. The lands where a buff NPC stands
 * are worked out from `PLACES` and `residentsOf`, then compared with the pages that the fairy's
 * guide shows.
 */
import { existsSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { BuffData } from '#src/gamedata/character/BuffData';
import { fairyLocations } from '#src/gui/dialogs/guide/tutorial/fairyPages';
import { questTargets } from '../../stories/questTargets';
import { checkInhabitant } from './checkInhabitant';
import { PLACES } from './places';
import { residentsOf } from './residents';
import { ZONE_NAMES } from './zones';

test("the fairy's guide has a page, with its picture, for each land in which she stands", () => {
  const lands = Object.keys(PLACES).filter((zone) =>
    residentsOf(Number(zone)).some(({ npcNo }) => BuffData.isBuffNpc(npcNo)),
  );
  const tables: Record<string, unknown> = {
    quest_targets: questTargets(),
    list_zone: { rowCount: 999, item: (zone: number) => `ZONE${zone}` },
    zone_names: { getByKey: (wanted: string) => ZONE_NAMES.find(({ key }) => key === wanted) },
  };
  // The guide looks its tables up in the global GDM, so the stub has to stand before
  // `fairyLocations` is called.
  vi.stubGlobal('GDM', { getIfLoaded: (name: string) => tables[name] });
  const shown = fairyLocations();
  expect(shown.map(({ mapName }) => mapName)).toEqual(['Willowmere', 'City of Divid Uzodu']);
  expect(shown).toHaveLength(lands.length);
  expect(shown.filter(({ picture }) => !existsSync(`public/tutorial/${picture}`))).toEqual([]);
});

// NPC 1003 must keep its row and its body, or the check would stop before it comes to talk 99.
test.each([
  ['a row', { npcNo: 1009 }, /NPC 1009 .* no row: .*npcs\.ts/],
  ['their talk', { npcNo: 1003, talk: 99 }, /NPC 1003 .* no talk 99: .*talks\.ts/],
])('the world is not made with somebody who lacks %s', (_, inhabitant, complaint) => {
  expect(() => checkInhabitant(inhabitant)).toThrow(complaint);
});
