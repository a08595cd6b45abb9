import type { StoredQuestTrigger } from '#src/loaders/quests/QuestLogicData';

/** Encodes a file of quest scripts (QSD), each a list of triggers. */
export function encodeQuestScripts(scripts: readonly (readonly StoredQuestTrigger[])[]): Uint8Array<ArrayBuffer> {
  return new TextEncoder().encode(JSON.stringify(scripts, null, 1));
}
