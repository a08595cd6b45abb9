// The rules call it by its page-wide name
import '#src/gamedata/craft/GemData';
import type { StoredQuestTrigger } from '#src/loaders/quests/QuestLogicData';
import { DebugLogger } from '#src/util/debug/DebugLogger';
import { readGameData } from './readGameData';
import { readTriggerChains, type TriggerChains } from './readTriggerChains';
import { WorldFiles } from './WorldFiles';

/** The world that this process plays in, and the hosts that do. */
let current: { folder: string; digest: string; chains: TriggerChains } | undefined;
const users = new Set<object>();

/**
 * Fills `GDM` from a world's folder, so that servers and clients reckon by the same rules and the same files. Call the
 * result when the servers have closed.
 *
 * A process has one `GDM`: servers that run at the same time share it, and so must have the same tables.
 */
export async function openWorld(folder: string): Promise<() => void> {
  const files = new WorldFiles(folder);
  const data = await readGameData(files);
  const chains = await readTriggerChains(files);
  const { digest, lacking } = files;
  if (users.size === 0) {
    current = { folder, digest, chains };
    globalThis.GDM = data;
    // The checks of quest conditions would trace on it.
    globalThis.qsdConsole = new DebugLogger('qsd', false);
    if (lacking.length > 0)
      console.warn(`The servers play without what is missing or damaged in ${folder}: ${lacking.join(', ')}`);
  } else if (current?.digest !== digest) {
    throw new Error(
      `The tables in ${folder} differ from those in ${current?.folder}, which are in use. Give this host a process of its own.`,
    );
  }
  const user = {};
  users.add(user);
  return () => void users.delete(user);
}

/** The alternatives of the quest trigger whose name has this hash. */
export const triggerChain = (hash: number): readonly StoredQuestTrigger[] => current?.chains.get(hash) ?? [];
