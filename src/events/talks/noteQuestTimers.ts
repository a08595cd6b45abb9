/*
 * Looks up the quests that an NPC's triggers add and, for those already in the player's log with
 * time left, writes a chat line with the remaining time.
 */
import { timeLeftOf } from '../../gamedata/quests/QuestData';
import { QUEST_TABLE } from '../../loaders/columns';

const MINUTE_MS = 60_000;

/** A timed quest is neither taken back nor offered while its timer runs; this tells the player why. */
export function noteQuestTimers(npcNo: number | undefined): void {
  if (!npcNo || !MC?.quests.quests) return;
  GDM.get('quest_scripts', 'list_quest', 'quest_names', (scripts, table, names) => {
    // The set merges triggers that add the same quest, so each is reported once; an NPC without
    // triggers gives an empty set.
    const offered = new Set(scripts.triggersByNpc.get(npcNo)?.map(({ addsQuestID }) => addsQuestID));
    for (const id of offered) {
      const quest = MC?.quests.quests?.find((each) => each.id === id);
      const left = quest ? timeLeftOf(quest) : 0;
      if (!quest || left === 0) continue;
      const name = names.getByKey(table.row(quest.id)[QUEST_TABLE.STRING_KEY]).text || 'this quest';
      GCM.system(`You still have ${name}. You can turn it in ${timeText(left)} from now, then take it again.`);
    }
  });
}

function timeText(milliseconds: number): string {
  // Rounded up, so 61,000 ms reads `2m` and a running timer never reads `0m`.
  const minutes = Math.ceil(milliseconds / MINUTE_MS);
  const hours = Math.floor(minutes / 60);
  return hours ? `${hours}h ${minutes % 60}m` : `${minutes}m`;
}
