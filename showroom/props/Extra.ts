/*
 * Makes pawns whose owners are plain event emitters with the needed fields laid over them, not
 * instances of the game's object classes. Both makers follow one path: build the owner, build the
 * pawn from it, link the owner back to the pawn, and only then set the model.
 */
import * as THREE from 'three';
import { NpcStats } from '#src/gamedata/character/NpcStats';
import { NPC_DATA } from '#src/loaders/columns';
import type { ItemObject } from '#src/objects/ItemObject';
import type { MobObject } from '#src/objects/MobObject';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { ItemPawn } from '#src/pawns/ItemPawn';
import { NpcPawn } from '#src/pawns/npc/NpcPawn';
import { EventEmitter } from '#src/util/EventEmitter';

export type Fields = Partial<ZoneObject> & { getQuestMarkerState?(): string };

/** Somebody for a pawn to show, where no server reports anybody. */
function extra(fields: Fields): unknown {
  // Later sources win, so the given fields can replace the defaults. The default vector is made
  // anew on each call, so owners don't share one position.
  return Object.assign(new EventEmitter(), { position: new THREE.Vector3(), direction: 0, moveSpeed: 0 }, fields);
}

/** A creature or a villager by its row of the NPC table, which must be there. */
export function npcPawn(charIdx: number, fields: Fields = {}): NpcPawn {
  const stats = new NpcStats({}, charIdx);
  const [name, hp] = [stats.data[NPC_DATA.NAME], stats.getMaxHp()];
  // Health starts full, at the maximum from the stats. The caller's fields come last and may
  // override it, and the name as well.
  const owner = extra({ type: 'mob', charIdx, stats, name, hp, maxHp: hp, ...fields }) as MobObject;
  const pawn = new NpcPawn(owner);
  owner.pawn = pawn;
  pawn.setScale(Number(stats.data[NPC_DATA.SIZE]));
  pawn.setModel(charIdx);
  return pawn;
}

export function itemPawn(name: string, itemType: number, modelIdx: number): ItemPawn {
  // The item holds nothing but its type; the cast hides that from the compiler, so code that reads
  // more of it finds undefined.
  const owner = extra({ type: 'item', name, item: { itemType } as ItemObject['item'] }) as ItemObject;
  const pawn = new ItemPawn(owner);
  owner.pawn = pawn;
  pawn.setModel(modelIdx);
  pawn.createNamePlate();
  return pawn;
}
