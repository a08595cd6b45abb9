/** The client reports its kills to its quests by itself. So that it can't make any up, the server keeps a tab. */

import { triggerChain } from '#host/servers/data/openWorld';
import { rowOf } from '#host/servers/data/rows';
import { NPC_DATA } from '#src/loaders/columns';
import type { StoredQuestTrigger } from '#src/loaders/quests/QuestLogicData';
import { questKill } from '#src/net/packets/game/quests';
import { StrToHashKey } from '#src/util/StrToHashKey';
import type { Player, Zones } from '../../types';
import { judge } from './questLog';

/** The links that a player's kills have earned, and that its client hasn't asked for yet. */
const tabs = new WeakMap<Player, { hash: number; link: StoredQuestTrigger }[]>();

const deathHashOf = (npcNo: number): number => StrToHashKey(rowOf('list_npc', npcNo)[NPC_DATA.DIE_QUEST] ?? '');

/** Tells the victor once for each quest that counts the creature. */
export function noteKill(player: Player, npcNo: number): void {
  const hash = deathHashOf(npcNo);
  for (const link of triggerChain(hash)) {
    if (!judge(player, link)) continue;
    tabs.set(player, [...(tabs.get(player) ?? []), { hash, link }]);
    player.push(questKill, { triggerHash: hash });
  }
}

/** The links that a request may try. Of a creature's death trigger that is the next one on the tab, or none. */
export function linksFor(player: Player, hash: number): readonly StoredQuestTrigger[] {
  const chain = triggerChain(hash);
  const counting = countingLinks(player.zones);
  if (!chain.some((link) => counting.has(link))) return chain;
  const tab = tabs.get(player) ?? [];
  const at = tab.findIndex((each) => each.hash === hash);
  return at < 0 ? [] : [tab.splice(at, 1)[0].link];
}

function countingLinks({ creatures }: Zones): Set<StoredQuestTrigger> {
  const kinds = new Set(creatures.map(({ npcNo }) => npcNo));
  return new Set([...kinds].flatMap((npcNo) => triggerChain(deathHashOf(npcNo))));
}
