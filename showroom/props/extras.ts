/** Pawns with objects of their own, where no server reports any. */
import { AVTBODYPART } from '#src/constants/avatar';
import { NpcStats } from '#src/gamedata/character/NpcStats';
import { CharObject } from '#src/objects/CharObject';
import { type DroppedItem, ItemObject } from '#src/objects/ItemObject';
import { MobObject } from '#src/objects/MobObject';
import { NpcObject } from '#src/objects/NpcObject';
import { CharPawn } from '#src/pawns/avatar/CharPawn';
import { HAIR_VARIANTS_PER_STYLE } from '#src/pawns/avatar/wardrobe/hairUnderCap';
import { ItemPawn } from '#src/pawns/ItemPawn';
import { NpcPawn } from '#src/pawns/npc/NpcPawn';

/** The rows of the NPC table from here on are villagers. */
export const FIRST_VILLAGER = 1000;

/** Players, creatures, villagers and things need their tables. */
export function whenTablesAreThere(callback: () => void): void {
  GDM.get('list_npc', 'npc_chars', 'item_data', 'char_motions', 'char_motiontypes', () => callback());
}

export function npcPawn(row: number, fields: Partial<NpcObject> = {}): NpcPawn {
  const npc = row < FIRST_VILLAGER ? new MobObject() : new NpcObject();
  npc.stats = new NpcStats(npc, row);
  Object.assign(npc, { hp: npc.stats.getMaxHp(), maxHp: npc.stats.getMaxHp() }, fields);
  npc.pawn = new NpcPawn(npc);
  npc.setChar(row);
  npc.pawn.playIdleMotion();
  return npc.pawn;
}

/** The look is the number of all their clothes, and of their hairstyle. */
export function playerPawn(look: number, fields: Partial<CharObject>, player = new CharObject()): CharPawn {
  const { Face, Hair, Body, Foot, Max } = AVTBODYPART;
  const worn: Record<number, number> = { [Face]: 1, [Hair]: look * HAIR_VARIANTS_PER_STYLE, [Body]: look, [Foot]: 1 };
  player.visParts = Array.from({ length: Max }, (_, slot) => ({ itemNo: worn[slot] ?? 0 }));
  Object.assign(player, { gender: 0 }, fields);
  player.pawn = new CharPawn(player);
  player.pawn.playIdleMotion();
  return player.pawn;
}

export function itemPawn(item: DroppedItem): ItemPawn {
  const thing = new ItemObject();
  thing.pawn = new ItemPawn(thing);
  thing.setItem(item);
  return thing.pawn;
}
