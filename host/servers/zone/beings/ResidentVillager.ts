/*
 * Holds one villager at a fixed place and describes it to clients. The index is taken once in the
 * constructor and kept for good, so that reappear can take the villager away and show it again
 * under the same index.
 */
import * as THREE from 'three';
import type { Resident } from '#sampleworld/tables/zones/residents';
import { NPC_DATA } from '#src/loaders/columns';
import { npcSpawn, objectGone } from '#src/net/packets/game/zone/objects';
import { NETOBJCMD, TEAM } from '#src/net/packets/values/objectCodes';
import { numberAt } from '../../data/rows';
import type { Villager, Zones } from '../types';

/** A villager who stands where the list of residents says. */
export class ResidentVillager implements Villager {
  readonly objectIdx: number;
  readonly zoneNo: number;
  readonly npcNo: number;
  readonly position: THREE.Vector2;
  /**
   * May be changed, unlike the rest; players who already see the villager learn of it through
   * reappear.
   */
  direction: number;
  readonly #zones: Zones;
  readonly #talk: number;

  constructor(zones: Zones, zoneNo: number, { npcNo, x, y, direction, talk }: Resident) {
    this.#zones = zones;
    this.objectIdx = zones.nextObjectIdx();
    this.zoneNo = zoneNo;
    this.npcNo = npcNo;
    this.position = new THREE.Vector2(x, y);
    this.direction = direction;
    this.#talk = talk;
  }

  get sight() {
    const { objectIdx, position, npcNo, direction } = this;
    // The table's value serves as both hp and maxHp, so the villager is shown unhurt.
    const hp = numberAt('list_npc', npcNo, NPC_DATA.HP);
    return {
      objectIdx,
      position,
      posTo: position,
      command: NETOBJCMD.STOP,
      hp,
      maxHp: hp,
      teamNo: TEAM.FRIENDLY,
      charIdx: npcNo,
      eventIdx: this.#talk,
      modelDir: direction,
      eventStatuses: [0],
    };
  }

  reappear(): void {
    // Gone goes first: told the other way round, the message would remove the villager just shown.
    this.#zones.tell(this.zoneNo, objectGone, { objectIdx: this.objectIdx });
    this.#zones.tell(this.zoneNo, npcSpawn, this.sight);
  }
}
