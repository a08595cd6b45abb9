import { QUEST_LIST_PATH } from '#src/datamanagers/dataPaths';
import { readStoredScripts, type StoredQuestTrigger } from '#src/loaders/quests/QuestLogicData';
import { DataTable } from '#src/loaders/tables/DataTable';
import { StrToHashKey } from '#src/util/StrToHashKey';
import type { WorldFiles } from './WorldFiles';

/** Each trigger's alternatives, by the hash of its name: the first whose conditions hold is taken. */
export type TriggerChains = ReadonlyMap<number, readonly StoredQuestTrigger[]>;

/** Reads the quest scripts that the world's list names; one with anything in its second column is left out. */
export async function readTriggerChains(files: WorldFiles): Promise<TriggerChains> {
  const chains = new Map<number, StoredQuestTrigger[]>();
  const list = await files.read(QUEST_LIST_PATH, (file, path) => new DataTable(file, path));
  for (let row = 0; list && row < list.rowCount; row++) {
    const [path, isLeftOut] = list.row(row);
    if (!path || isLeftOut) continue;
    for (const triggers of (await files.read(path, readStoredScripts)) ?? []) {
      for (const [at, { name }] of triggers.entries()) {
        const last = triggers.findIndex((trigger, i) => i >= at && !trigger.checkNext);
        chains.set(StrToHashKey(name), triggers.slice(at, last + 1));
      }
    }
  }
  return chains;
}
