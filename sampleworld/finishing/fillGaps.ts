/*
 * Puts empty but well-formed data files at known paths under a folder: tables without rows, lists
 * without entries, skeletons of one bone. The placeholders are encoded as bytes, and one helper
 * puts the same bytes at each path of a group. What already exists is kept, so this has to run
 * after the steps that write real content; finishWorld calls it last.
 */
import { existsSync } from 'node:fs';
import { mkdir, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import * as THREE from 'three';
import {
  CHARACTER_LIST_PATH,
  ITEM_PREFIX_PATH,
  ITEM_TABLE_PATHS,
  MODEL_LIST_PATHS,
  MORPH_TABLE_PATH,
  QUEST_LIST_PATH,
  SKELETON_PATHS,
  SKILL_TABLE_PATH,
  STRING_PATHS,
  TABLE_PATHS,
  textsOf,
} from '#src/datamanagers/dataPaths';
import { encodeCharacterList } from '../formats/models/encodeCharacterList';
import { encodeModelList } from '../formats/models/encodeModelList';
import { encodeSkeleton } from '../formats/models/encodeSkeleton';
import { encodeDataTable } from '../formats/tables/encodeDataTable';
import { encodeStringTable } from '../formats/tables/encodeStringTable';

/** Each has its names in a string table beside it. */
const NAMED_TABLES = [...Object.values(ITEM_TABLE_PATHS), SKILL_TABLE_PATH];

const NO_TABLE = encodeDataTable([]);
const NO_NAMES = encodeStringTable('ITST01', []);
/**
 * encodeSkeleton writes the parent -1 as 0, so the file holds a root that names index 0.
 */
const ONE_BONE = encodeSkeleton({
  bones: [{ parent: -1, name: 'root', position: new THREE.Vector3(), rotation: new THREE.Quaternion() }],
  dummies: [],
});

/** Writes an empty file wherever the client counts on one and no other step has written it. */
export async function fillGaps(folder: string): Promise<void> {
  const fill = async (paths: Iterable<string>, file: Uint8Array) => {
    for (const path of paths) {
      const target = join(folder, path);
      // An existing file wins, so a path that occurs in two groups keeps its first filling, and a
      // second run changes nothing.
      if (existsSync(target)) continue;
      // writeFile doesn't create missing folders.
      await mkdir(dirname(target), { recursive: true });
      await writeFile(target, file);
    }
  };
  await fill([...Object.values(TABLE_PATHS), QUEST_LIST_PATH, MORPH_TABLE_PATH], NO_TABLE);
  await fill(NAMED_TABLES, NO_TABLE);
  await fill([...NAMED_TABLES.map(textsOf), ITEM_PREFIX_PATH], NO_NAMES);
  await fill([STRING_PATHS.zone_names, STRING_PATHS.npc_names], encodeStringTable('NRST01', []));
  await fill([STRING_PATHS.quest_names], encodeStringTable('QEST01', []));
  await fill(Object.values(MODEL_LIST_PATHS), encodeModelList({ meshes: [], materials: [], effects: [], models: [] }));
  await fill(Object.values(SKELETON_PATHS), ONE_BONE);
  await fill(
    [CHARACTER_LIST_PATH],
    encodeCharacterList({ skeletons: [], animations: [], effects: [], characters: [] }),
  );
}
