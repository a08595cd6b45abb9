import { QuestTargetData } from '#src/loaders/quests/QuestTargetData';
import { PLACES } from '../tables/zones/places';
import { residentsOf } from '../tables/zones/residents';
import { QUESTS } from './quests';

/** What the quest guide must know of this world, from the very places where the zone server puts everybody. */
export function questTargets(): QuestTargetData {
  const data = new QuestTargetData();
  for (const { id, part, goal } of QUESTS) {
    if (part !== undefined) data.questKind[id] = 'story';
    if (goal.kind === 'beat') data.questMobs[id] = [goal.npcNo];
  }
  for (const [zoneNo, { herds }] of Object.entries(PLACES)) {
    const map = Number(zoneNo);
    for (const { npcNo, x, y } of residentsOf(map)) (data.npcSpots[npcNo] ??= []).push({ map, x, y });
    for (const { npcNo, x, y, radius, count } of herds)
      (data.mobAreas[npcNo] ??= []).push({ map, x, y, r: radius, n: count });
  }
  return data;
}
