/*
 * Builds the world that the tests of talks and triggers run in: a player in a meadow, a trigger
 * index, a quest log and stubs for the globals that the code reads. Triggers and tables are
 * encoded and then read by the real loaders, so a test also depends on what the file format can
 * hold. Each call replaces the globals, so the latest world is the one in force.
 */
import { vi } from 'vitest';
import { encodeQuestScripts } from '#sampleworld/formats/quests/encodeQuestScripts';
import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { QuestData } from '../../gamedata/quests/QuestData';
import { QuestLogicData, type StoredQuestTrigger } from '../../loaders/quests/QuestLogicData';
import { DataTable } from '../../loaders/tables/DataTable';
import { meadow } from '../../states/game/testing/meadow';
import { BinaryReader } from '../../util/BinaryReader';
import { DebugLogger } from '../../util/debug/DebugLogger';
import '../scripts.list';

const zeros = (count: number): number[] => new Array(count).fill(0);

export const tableOf = (rows: (string | number)[][]) =>
  new DataTable(new BinaryReader(encodeDataTable(rows).buffer), 'TEST.STB');

/** A trigger that does something, unless `rest` says otherwise. */
export const trigger = (
  name: string,
  conditions: StoredQuestTrigger['conditions'],
  rest: Partial<StoredQuestTrigger> = {},
): StoredQuestTrigger => ({
  name,
  conditions,
  actions: [{ type: 'finishQuest' }],
  ...rest,
});

/** A player in a meadow who holds these quests, in a world of this one script; `data` is all else that is loaded. */
export function withScripts(triggers: StoredQuestTrigger[], held: number[] = [], data: Record<string, unknown> = {}) {
  const world = meadow();
  vi.stubGlobal('qsdConsole', new DebugLogger('qsd', false));
  vi.stubGlobal('luaConsole', new DebugLogger('lua', false));
  // The reset clears the calls counted so far, so a test counts its own warnings alone.
  const warnings = vi.spyOn(console, 'warn').mockReset().mockReturnValue();

  const scripts = new QuestScriptManager();
  const file = new QuestLogicData(new BinaryReader(encodeQuestScripts([triggers]).slice().buffer));
  for (const each of file.scripts[0].triggers) scripts._registerTrigger(each);
  const loaded: Record<string, unknown> = { quest_scripts: scripts, ...data };
  vi.stubGlobal('GDM', {
    getNow: (key: string) => loaded[key],
    getIfLoaded: (key: string) => loaded[key] ?? null,
    // The last argument is the callback. It runs at once, with the values in the order of their
    // keys and undefined for what isn't loaded.
    get: (...keys: unknown[]) =>
      (keys.pop() as (...values: unknown[]) => void)(...keys.map((key) => loaded[String(key)])),
  });

  const log = world.player.quests;
  log.setVars({ episode: zeros(5), job: zeros(3), planet: zeros(7), union: zeros(10), switches: zeros(64) });
  // The log has ten slots, and id 0 marks an empty one; `held` fills them from the first.
  log.setQuests(zeros(10).map((_, slot) => Object.assign(new QuestData.Quest(), { id: held[slot] ?? 0 })));
  return { ...world, scripts, log, warnings };
}
