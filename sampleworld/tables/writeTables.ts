/*
 * Gathers the world's data from the modules that define it, encodes each piece in its file format
 * and writes everything below one folder. The inhabitants are checked first, then the encoded
 * files collect in a map from path to bytes, and a single call at the end writes them. Nothing
 * reaches the disk before that call, so an error while checking or encoding leaves the folder as
 * it was.
 */
import {
  BESTIARY_PATH,
  CHARACTER_LIST_PATH,
  ITEM_PREFIX_PATH,
  QUEST_LIST_PATH,
  QUEST_TARGETS_PATH,
  SKILL_TABLE_PATH,
  STRING_PATHS,
  TABLE_PATHS,
  textsOf,
} from '#src/datamanagers/dataPaths';
import { encodeCharacterList } from '../formats/models/encodeCharacterList';
import { encodeQuestScripts } from '../formats/quests/encodeQuestScripts';
import { encodeDataTable } from '../formats/tables/encodeDataTable';
import { encodeLangTable } from '../formats/tables/encodeLangTable';
import { encodeStringTable } from '../formats/tables/encodeStringTable';
import { LIST_QUEST, LIST_QUESTDATA, QUEST_NAMES, QUEST_SCRIPTS } from '../stories/quests';
import { questTargets } from '../stories/questTargets';
import { CONVERSATIONS, LIST_EVENT, TALK_TEXTS } from '../stories/talks';
import { writeFiles } from '../writeFiles';
import { FILE_EFFECT, LIST_EFFECT } from './effects';
import { LIST_PRODUCT } from './items/crafts';
import { LIST_GRADE, LIST_UPGRADE } from './items/grades';
import { ITEM_PREFIXES, ITEM_TABLES } from './items/items';
import { LIST_SELL } from './items/shops';
import { FILE_MOTION, TYPE_MOTION } from './motions';
import { bestiary } from './npcs/bestiary';
import { LIST_NPC, NPC_LOOKS, NPC_NAMES } from './npcs/npcs';
import { LIST_CLASS } from './skills/classes';
import { LIST_SKILL, SKILL_NAMES } from './skills/skills';
import { LIST_STATUS } from './skills/statuses';
import { FILE_SOUND, LIST_HITSOUND, LIST_STEPSOUND } from './sounds';
import type { Row } from './table';
import { checkInhabitant } from './zones/checkInhabitant';
import { PLACES } from './zones/places';
import { residentsOf } from './zones/residents';
import { LIST_SKY, LIST_ZONE, ZONE_NAMES } from './zones/zones';

/**
 * Tables that need nothing but encoding. The keys are those of TABLE_PATHS, which supplies the
 * path, so a new table of this kind takes one line here. `Partial` lets paths without a table be
 * left out, and the compiler will not report a forgotten one.
 */
const TABLES: Readonly<Partial<Record<keyof typeof TABLE_PATHS, Row[]>>> = {
  list_zone: LIST_ZONE,
  list_npc: LIST_NPC,
  list_status: LIST_STATUS,
  list_sky: LIST_SKY,
  char_motiontypes: TYPE_MOTION,
  char_motions: FILE_MOTION,
  file_sound: FILE_SOUND,
  list_stepsound: LIST_STEPSOUND,
  list_hitsound: LIST_HITSOUND,
  list_class: LIST_CLASS,
  list_grade: LIST_GRADE,
  list_sell: LIST_SELL,
  list_quest: LIST_QUEST,
  list_effect: LIST_EFFECT,
  file_effect: FILE_EFFECT,
  list_event: LIST_EVENT,
  list_product: LIST_PRODUCT,
  list_upgrade: LIST_UPGRADE,
};

/** Writes the world's tables, texts, looks, talks and quest scripts below the data folder. */
export async function writeTables(folder: string): Promise<void> {
  // Covers the residents of each zone as well as its herds. The zone numbers are object keys and
  // so arrive as strings, while `residentsOf` is given a number.
  for (const [zoneNo, { herds }] of Object.entries(PLACES)) {
    for (const inhabitant of [...residentsOf(Number(zoneNo)), ...herds]) checkInhabitant(inhabitant);
  }
  // One entry a path: setting the same path again would silently replace the earlier file.
  const files = new Map<string, Uint8Array>();
  for (const [key, rows] of Object.entries(TABLES)) {
    files.set(TABLE_PATHS[key as keyof typeof TABLE_PATHS], encodeDataTable(rows));
  }
  files.set(STRING_PATHS.zone_names, encodeStringTable('NRST01', ZONE_NAMES));
  files.set(STRING_PATHS.npc_names, encodeStringTable('NRST01', NPC_NAMES));
  files.set(STRING_PATHS.quest_names, encodeStringTable('QEST01', QUEST_NAMES));
  // Each item table goes out as a pair, the data and its texts, and `textsOf` derives the second
  // path from the first. The tests look for `_S.STL` beside the `.STB`, matched by the key in the
  // last column.
  for (const { file, rows, strings } of ITEM_TABLES) {
    const path = `3DDATA/STB/${file}.STB`;
    files.set(path, encodeDataTable(rows));
    files.set(textsOf(path), encodeStringTable('ITST01', strings));
  }
  files.set(ITEM_PREFIX_PATH, encodeStringTable('I_NUM', ITEM_PREFIXES));
  files.set(SKILL_TABLE_PATH, encodeDataTable(LIST_SKILL));
  files.set(textsOf(SKILL_TABLE_PATH), encodeStringTable('ITST01', SKILL_NAMES));
  files.set(CHARACTER_LIST_PATH, encodeCharacterList(NPC_LOOKS));
  files.set('3DDATA/EVENT/ULNGTB_CON.LTB', encodeLangTable(TALK_TEXTS));
  // The file's name comes from the conversation, and the event table must spell the same name in
  // its path for the talk to be found.
  for (const { name, file } of CONVERSATIONS) files.set(`3DDATA/EVENT/${name}.CON`, file);
  files.set(QUEST_LIST_PATH, encodeDataTable(LIST_QUESTDATA));
  for (const [path, scripts] of Object.entries(QUEST_SCRIPTS)) files.set(path, encodeQuestScripts(scripts));
  // This and the bestiary are plain JSON in UTF-8, not one of the client's table formats. Both are
  // worked out at this point, when the function runs.
  files.set(QUEST_TARGETS_PATH, new TextEncoder().encode(JSON.stringify(questTargets())));
  files.set(BESTIARY_PATH, new TextEncoder().encode(JSON.stringify(bestiary())));
  // Awaited, so that a caller can read the files once the promise settles, as the tests do, and
  // gets the error if writing fails.
  await writeFiles(folder, files);
}
