/** Who stands where, and what people and zones are called. Nothing here starts a download: what is missing is none. */
import { NPC_DATA, ZONE_TABLE } from '../../loaders/columns';
import type { GroundPoint } from '../../maps/types';
import { QuestTargetData } from './QuestTargetData';

export interface NpcPlacement extends GroundPoint {
  /** The row of the NPC table. */
  id: number;
}

const NOBODY: readonly NpcPlacement[] = [];
const byMap = new Map<number, NpcPlacement[]>();
/** The table that `byMap` was made of: the world's takes the place of the empty one. */
let indexed: object | undefined;

/** Everybody whom the world places in a zone, in sight or not. */
export function npcsOnMap(mapIdx: number): readonly NpcPlacement[] {
  if (indexed !== QuestTargetData.npcSpots) {
    indexed = QuestTargetData.npcSpots;
    byMap.clear();
    for (const [id, spots] of Object.entries(QuestTargetData.npcSpots)) {
      for (const { map, x, y } of spots) byMap.set(map, [...(byMap.get(map) ?? []), { id: Number(id), x, y }]);
    }
  }
  return byMap.get(mapIdx) ?? NOBODY;
}

export const npcName = (npcNo: number): string | null => nameOf('list_npc', 'npc_names', npcNo, NPC_DATA.STRING_KEY);

export const zoneName = (zoneNo: number): string | null =>
  zoneNo > 0 ? nameOf('list_zone', 'zone_names', zoneNo, ZONE_TABLE.STRING_KEY) : null;

function nameOf(
  table: 'list_npc' | 'list_zone',
  names: 'npc_names' | 'zone_names',
  row: number,
  column: number,
): string | null {
  const key = GDM.getIfLoaded(table)?.row(row)[column];
  return (key && GDM.getIfLoaded(names)?.getByKey(key).text) || null;
}
