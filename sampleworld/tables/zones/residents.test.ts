import { existsSync } from 'node:fs';
import { expect, test } from 'vitest';
import { BuffData } from '#src/gamedata/character/BuffData';
import { FAIRY_LOCATIONS } from '#src/gui/dialogs/guide/tutorial/fairyPages';
import { PLACES } from './places';
import { residentsOf } from './residents';
import { ZONE_NAMES } from './zones';

test("the fairy's guide shows the lands in which she stands, and no others", () => {
  const lands = Object.keys(PLACES)
    .filter((zone) => residentsOf(Number(zone)).some(({ npcNo }) => BuffData.isBuffNpc(npcNo)))
    .map((zone) => ZONE_NAMES.find(({ key }) => key === `ZONE${zone}`)!.text);
  expect(FAIRY_LOCATIONS.map(({ mapName }) => mapName)).toEqual(lands);
  expect(FAIRY_LOCATIONS.filter(({ picture }) => !existsSync(`public/tutorial/${picture}`))).toEqual([]);
});
