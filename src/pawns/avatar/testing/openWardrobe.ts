/*
 * Dresses avatars for tests from sample tables that are encoded into files in memory. A world is
 * opened over those files, and the model lists, skeletons and tables are registered with GDM,
 * where a wardrobe looks up what it wears. That has to be done before a pawn asks for its meshes.
 * Characters are then built directly, with an item number in each slot.
 */
import '#src/helpers/shell/apps/CombatFx';
import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { encodeStringTable } from '#sampleworld/formats/tables/encodeStringTable';
import { peopleFiles } from '#sampleworld/people/peopleFiles';
import { ITEM_PREFIXES, ITEM_TABLES } from '#sampleworld/tables/items/items';
import { FILE_MOTION, TYPE_MOTION } from '#sampleworld/tables/motions';
import { AVTBODYPART } from '#src/constants/avatar';
import { ITEM_PREFIX_PATH, MODEL_LIST_PATHS, SKELETON_PATHS, TABLE_PATHS, textsOf } from '#src/datamanagers/dataPaths';
import { ItemDataManager } from '#src/datamanagers/ItemDataManager';
import { ModelListManager } from '#src/datamanagers/scene/ModelListManager';
import { CharStats } from '#src/gamedata/character/CharStats';
import { SkeletonData } from '#src/loaders/models/SkeletonData';
import { DataTable } from '#src/loaders/tables/DataTable';
import { openWorld } from '#src/maps/testing/openWorld';
import type { Files } from '#src/maps/testing/testZone';
import { CharObject } from '#src/objects/CharObject';
import { CharPawn } from '../CharPawn';

/**
 * Item numbers by slot name; slots left out stay at 0, except the face.
 */
export type Worn = Partial<Record<keyof typeof AVTBODYPART, number>>;

const keysOf = Object.keys as <Table>(table: Table) => (keyof Table)[];

let sample: Files | undefined;

function sampleFiles(): Files {
  const files: Files = Object.fromEntries(peopleFiles());
  files[TABLE_PATHS.char_motiontypes] = encodeDataTable(TYPE_MOTION);
  files[TABLE_PATHS.char_motions] = encodeDataTable(FILE_MOTION);
  files[ITEM_PREFIX_PATH] = encodeStringTable('I_NUM', ITEM_PREFIXES);
  for (const { file, rows, strings } of ITEM_TABLES) {
    // Rows and texts go in as a pair, the second under the path that is derived from the first.
    const path = `3DDATA/STB/${file}.STB`;
    files[path] = encodeDataTable(rows);
    files[textsOf(path)] = encodeStringTable('ITST01', strings);
  }
  return files;
}

/** The sample world's people behind the loader, with their tables read. Meshes and motions stay known once they came. */
export function openWardrobe(changes: Files = {}) {
  // Encoded once and shared by later calls. The spread below makes a new object, so one test's
  // changes never enter the sample, and a changed path wins over the sample's.
  sample ??= sampleFiles();
  const world = openWorld({ ...sample, ...changes });
  Object.assign(globalThis, { SoundEvents: { motionEvent() {} } });
  for (const key of keysOf(MODEL_LIST_PATHS)) GDM.register(key, ModelListManager, MODEL_LIST_PATHS[key]);
  for (const key of keysOf(SKELETON_PATHS)) GDM.register(key, SkeletonData, SKELETON_PATHS[key]);
  for (const key of ['char_motiontypes', 'char_motions'] as const) GDM.register(key, DataTable, TABLE_PATHS[key]);
  GDM.register('item_data', ItemDataManager);
  // Asked for before the world settles, so that the tables are there when the caller gets it.
  GDM.get('item_data', 'char_motiontypes', 'char_motions');
  world.settle();
  return world;
}

/** Another player, as the server reports one. */
export function player(worn: Worn = {}, fields: Partial<CharObject> = {}): CharPawn {
  const owner = new CharObject();
  // Every slot gets an object of its own; a shared one would put the last item in all of them.
  const visParts = Array.from({ length: AVTBODYPART.Max }, () => ({ itemNo: 0 }));
  // Face 1 is only a default: a face in the argument replaces it.
  for (const [slot, itemNo] of Object.entries({ Face: 1, ...worn })) {
    visParts[AVTBODYPART[slot as keyof Worn]].itemNo = itemNo;
  }
  const stats = Object.assign(new CharStats(owner), { attackSpeed: 100 });
  // The given fields come last and may replace any of these, even the slots filled above.
  Object.assign(owner, { name: 'Ilse', gender: 0, visParts, stats }, fields);
  owner.pawn = new CharPawn(owner);
  return owner.pawn;
}
