/*
 * Ties each shared data key to the reader that loads it and to the path of its file, and gives the
 * type of what the key yields. The key groups come from the path objects, so types and
 * registrations grow together, and single files are added one by one. The managers that are not
 * imported here are globals, read when registerDataKeys runs, so the modules that set them must
 * have run before.
 */
import { BestiaryData } from '../loaders/guide/BestiaryData';
import { AnimationData } from '../loaders/models/AnimationData';
import { CharacterList } from '../loaders/models/CharacterList';
import { SkeletonData } from '../loaders/models/SkeletonData';
import { QuestTargetData } from '../loaders/quests/QuestTargetData';
import { DataTable } from '../loaders/tables/DataTable';
import { StringTable } from '../loaders/tables/StringTable';
import type { DataManager, RegisteredReader } from './DataManager';
import {
  BESTIARY_PATH,
  CHARACTER_LIST_PATH,
  DROP_MOTION_PATH,
  MODEL_LIST_PATHS,
  MORPH_TABLE_PATH,
  QUEST_LIST_PATH,
  QUEST_TARGETS_PATH,
  SKELETON_PATHS,
  STRING_PATHS,
  TABLE_PATHS,
} from './dataPaths';

/**
 * Takes the value type out of a reader, so that it need not be named twice; what is no reader
 * gives never, and its key could then hold nothing.
 */
type Loaded<Reader> = Reader extends RegisteredReader<infer Value> ? Value : never;

/** What each key holds that the whole game shares. */
export type GameData = Record<keyof typeof TABLE_PATHS, DataTable> &
  Record<keyof typeof STRING_PATHS, StringTable> &
  Record<keyof typeof MODEL_LIST_PATHS, Loaded<typeof ModelListManager>> &
  Record<keyof typeof SKELETON_PATHS, SkeletonData> & {
    item_data: Loaded<typeof ItemDataManager>;
    skill_data: Loaded<typeof SkillDataManager>;
    quest_scripts: Loaded<typeof QuestScriptManager>;
    quest_targets: QuestTargetData;
    bestiary: BestiaryData;
    morph_anims: Loaded<typeof MorphAnimManager>;
    npc_chars: CharacterList;
    fielditem_ani: AnimationData;
  };

export function registerDataKeys(manager: DataManager<GameData>): void {
  // Key is inferred from the paths, so a reader whose value doesn't fit those keys in GameData
  // fails to compile.
  const registerAll = <Key extends keyof GameData>(
    paths: Readonly<Record<Key, string>>,
    reader: RegisteredReader<GameData[Key]>,
  ) => {
    // Object.keys returns plain strings, hence the cast; it holds as long as the path objects
    // carry no keys beyond their type.
    for (const key of Object.keys(paths) as Key[]) manager.register(key, reader, paths[key]);
  };
  registerAll(TABLE_PATHS, DataTable);
  registerAll(STRING_PATHS, StringTable);
  registerAll(MODEL_LIST_PATHS, ModelListManager);
  registerAll(SKELETON_PATHS, SkeletonData);
  manager.register('npc_chars', CharacterList, CHARACTER_LIST_PATH);
  manager.register('fielditem_ani', AnimationData, DROP_MOTION_PATH);
  manager.register('quest_scripts', QuestScriptManager, QUEST_LIST_PATH);
  manager.register('quest_targets', QuestTargetData, QUEST_TARGETS_PATH);
  manager.register('bestiary', BestiaryData, BESTIARY_PATH);
  manager.register('morph_anims', MorphAnimManager, MORPH_TABLE_PATH);
  // These two know their own files.
  manager.register('item_data', ItemDataManager);
  // No path is passed, and the load method ignores its path argument.
  manager.register('skill_data', SkillDataManager);
}
