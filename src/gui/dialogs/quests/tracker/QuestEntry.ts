/*
 * Presents one slot of the quest log in the form the tracker draws. Only slot and id are fixed at
 * the start; name, items, time and progress are looked up at each call, from the log, the tables
 * or QuestGuide.
 */
import type { QuestTarget } from '#src/gamedata/quests/guide/types';
import type { QuestData } from '#src/gamedata/quests/QuestData';
import { QUEST_TABLE } from '#src/loaders/columns';
import type { QuestKind } from '#src/loaders/quests/QuestTargetData';
import type { Item } from '#src/net/packets/values/packedItem';
import type { EntryProgress, TrackerEntry } from './TrackerEntry';

const QUEST_KIND_LABELS: Record<QuestKind, string> = {
  story: 'Main Story',
  job: 'Job Quest',
  union: 'Union Quest',
  planet: 'Planet Quest',
  side: 'Side Quest',
};

export const questName = (questID: number): string => QuestGuide.text(questID)?.name ?? `Quest ${questID}`;

/** A quest of the log as the tracker shows it. It holds until the log changes, for slots move. */
export class QuestEntry implements TrackerEntry {
  readonly rowTitle = 'Track this quest';
  readonly opens = 'open-quest';
  readonly id: number;
  readonly slot: number;
  readonly #log: QuestData;

  constructor(log: QuestData, slot: number) {
    this.#log = log;
    this.slot = slot;
    // The log must have its quests by now, and the slot must exist.
    this.id = log.quests![slot].id;
  }

  get name(): string {
    return questName(this.id);
  }

  get pip(): TrackerEntry['pip'] {
    const kind = QuestGuide.kind(this.id);
    return { kind, label: QUEST_KIND_LABELS[kind] };
  }

  get items(): Item[] {
    return this.#log.itemsOf(this.id);
  }

  get timeLine(): string {
    if (this.#log.quests![this.slot].expiryTime > 0) return 'Time limited';
    // A table not yet loaded gives NaN and an empty cell gives 0; both end as no time line.
    const minutes = Number(GDM.getIfLoaded('list_quest')?.item(this.id, QUEST_TABLE.MINUTES));
    return Number.isInteger(minutes) && minutes > 0 ? `${minutes} min limit` : '';
  }

  progress(): EntryProgress {
    // With 3 of 5 counted, the card reads "3 / 5", a row "3/5", and the share is 0.6. A need of 0
    // gives a share of 0 instead of a division by zero. The step is capped: index 3 of 3 still
    // reads "3 / 3".
    const { label, have, need, done, counted, index, total } = QuestGuide.currentObjective(this.id, this.slot);
    const tick = done ? '✓' : '';
    return {
      objective: label,
      counter: counted ? `${have} / ${need}` : tick,
      rowCounter: counted ? `${have}/${need}` : tick,
      done: counted ? have >= need : done,
      share: counted ? need && have / need : null,
      step: total > 1 ? `${Math.min(index + 1, total)} / ${total}` : '',
    };
  }

  target(): QuestTarget | null {
    return QuestGuide.target(this.id, this.slot);
  }
}
