import type { QuestTargets } from '#src/gamedata/guide/QuestTargetData';
import { PLACES } from './places';

/** For the maps and the quest guide, from the places that the zone server plays on. */
export function questTargets(): QuestTargets {
  const npcSpots: QuestTargets['npcSpots'] = {};
  for (const [zoneNo, { residents }] of Object.entries(PLACES)) {
    for (const { npcNo, x, y } of residents)
      npcSpots[npcNo] = [...(npcSpots[npcNo] ?? []), { map: Number(zoneNo), x, y }];
  }
  return { npcSpots };
}
