/** What a quest asks for. The server sends only anonymous counters: the scripts know their goals, the tables their words. */
import type { QuestKind } from '#src/loaders/quests/QuestTargetData';
import type { CurrentObjective, MobReference, Objective } from './types';
import { npcName, questItemName, text } from './wording';

/**
 * Further names are cut and shown as dots.
 */
const MOST_NAMED = 2;

export function kind(questID: number): QuestKind {
  // The same answer for a quest without a kind and for a table that has not come yet.
  return GDM.getIfLoaded('quest_targets')?.questKind[questID] ?? 'side';
}

/** The monsters whose kills it counts. */
export function mobsFor(questID: number): MobReference[] {
  return (GDM.getIfLoaded('quest_targets')?.questMobs[questID] ?? []).map((id) => ({ id, name: npcName(id) }));
}

export function objectives(questID: number, slot?: number | null): Objective[] {
  const progress = GDM.getIfLoaded('quest_scripts')?.getQuestProgress(questID, slot) ?? [];
  if (progress.length === 0) return [];
  // `text` builds a new array on each call, so taking lines from it below alters nothing that
  // others hold.
  const spareLines = text(questID)?.lines ?? [];
  const mobs = mobsFor(questID);
  return progress.map(({ itemType, itemNo = 0, have, need, done }) => {
    const count = { have, need, done };
    if (itemType !== undefined)
      return { kind: 'collect', label: `Collect ${questItemName(itemType, itemNo)}`, ...count };
    // One named monster is enough for every plain counter to get the same "Defeat" label; lines
    // are used up in order only when no name is known.
    const label = defeatLabel(mobs) ?? spareLines.shift() ?? 'Progress';
    return { kind: mobs.length > 0 ? 'kill' : 'progress', label, ...count };
  });
}

function defeatLabel(mobs: readonly MobReference[]): string | null {
  const names = mobs.flatMap(({ name }) => name ?? []).slice(0, MOST_NAMED);
  // Nameless monsters count here: one name out of two gives "Defeat Hopper...".
  return names.length > 0 ? `Defeat ${names.join(' / ')}${mobs.length > names.length ? '...' : ''}` : null;
}

/** Never remembered, so it moves on by itself the moment a counter is full. */
export function currentObjective(questID: number, slot?: number | null): CurrentObjective {
  const all = objectives(questID, slot);
  const total = all.length;
  const index = all.findIndex(({ done }) => !done);
  // -1 covers two cases, all counters full and no counters at all, which `total` tells apart
  // below.
  if (index >= 0) return { ...all[index], counted: true, known: true, index, total };

  const line = text(questID)?.lines[0];
  // With no objective left the index equals the total, one past the last: two full counters give 2
  // and 2.
  const uncounted = { have: 0, need: 0, counted: false, index: total, total };
  return total > 0
    ? { kind: 'turnin', label: line ?? 'Ready to hand in', done: true, known: true, ...uncounted }
    : { kind: 'unknown', label: line ?? 'In progress', done: false, known: false, ...uncounted };
}
