/** Names and quest texts, as far as their tables have come: nothing here starts a download. */

import { NPC_DATA, QUEST_TABLE, ZONE_TABLE } from '#src/loaders/columns';
import type { DataTable } from '#src/loaders/tables/DataTable';
import type { Entry, StringTable } from '#src/loaders/tables/StringTable';
import { itemName } from '../../bag/items/itemName';

/** Both count from 1. */
export interface ChainPosition {
  step: number;
  total: number;
}

const NO_WORDS: Entry = { text: '' };

/** The strings of a row; empty ones for a row or a key that the tables lack. */
function entryOf(table: DataTable, strings: StringTable, row: number, keyColumn: number): Entry {
  const key = row >= 0 && row < table.rowCount ? table.item(row, keyColumn) : '';
  return key ? strings.getByKey(key) : NO_WORDS;
}

/** Of a monster too. */
export function npcName(npcNo: number): string | null {
  const [table, names] = [GDM.getIfLoaded('list_npc'), GDM.getIfLoaded('npc_names')];
  return (table && names && entryOf(table, names, npcNo, NPC_DATA.STRING_KEY).text) || null;
}

export function zoneName(zoneNo?: number | null): string | null {
  if (!zoneNo || zoneNo < 0) return null;
  const [table, names] = [GDM.getIfLoaded('list_zone'), GDM.getIfLoaded('zone_names')];
  return (table && names && entryOf(table, names, zoneNo, ZONE_TABLE.STRING_KEY).text) || null;
}

/** A quest's name, story and objective lines; none while the tables are on their way. */
export function questEntry(questID: number): Entry | null {
  const [table, names] = [GDM.getIfLoaded('list_quest'), GDM.getIfLoaded('quest_names')];
  if (!table || !names) return null;
  return questID > 0 ? entryOf(table, names, questID, QUEST_TABLE.STRING_KEY) : NO_WORDS;
}

/** Quests of one name whose numbers follow each other are a chain. None for a quest that stands alone. */
export function chainPosition(questID: number): ChainPosition | null {
  const name = questEntry(questID)?.text;
  if (!name) return null;
  let [first, last] = [questID, questID];
  while (questEntry(first - 1)?.text === name) first--;
  while (questEntry(last + 1)?.text === name) last++;
  return first === last ? null : { step: questID - first + 1, total: last - first + 1 };
}

export const chainSuffix = (position: ChainPosition | null): string =>
  position ? ` (${position.step}/${position.total})` : '';

/** The objective lines tell of the step; where there are none, the story must do. */
export function text(questID: number): { name: string; lines: string[] } | null {
  const entry = questEntry(questID);
  if (!entry) return null;
  const lines = [entry.quest1, entry.quest2].flatMap((line) => line || []);
  if (lines.length === 0 && entry.comment) lines.push(entry.comment);
  return { name: (entry.text || `Quest ${questID}`) + chainSuffix(chainPosition(questID)), lines };
}

export const questItemName = (itemType: number, itemNo: number): string =>
  itemName({ itemType, itemNo }) || 'Quest item';
