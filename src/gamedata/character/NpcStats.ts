import { NPC_DATA } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import type { ActorStats } from './types';

interface Npc {
  /** The percentage of its speed at which a raging boss swings; 0 for everybody else. */
  bossRageSpeedPct?: number;
}

/** The figures of a monster or an NPC, as its row of the table and the server's rules give them. */
export class NpcStats implements ActorStats {
  readonly object: Npc;
  /** Its row; one that the table lacks reads as empty cells. */
  readonly data: readonly string[];

  constructor(object: Npc, charIdx: number) {
    this.object = object;
    this.data = GDM.getNow('list_npc').row(charIdx);
  }

  /** What a summon takes of the gauge. What isn't known costs nothing, so that it never keeps anybody from casting. */
  static getSummonCost(charIdx: number): number {
    const table = GDM.getIfLoaded('list_npc');
    if (!table || !(charIdx > 0) || charIdx >= table.rowCount) return 0;
    return cellNumbers(table.row(charIdx))[NPC_DATA.SUMMON_COST];
  }

  getAttackSpeed(): number {
    const speed = this.#cell(NPC_DATA.ATK_SPEED);
    const rage = this.object.bossRageSpeedPct ?? 0;
    return rage > 0 && speed > 0 ? Math.max(1, Math.floor((speed * rage) / 100)) : speed;
  }

  /** Centimetres a second; 0 where the table doesn't say. */
  getRunSpeed(): number {
    return this.#cell(NPC_DATA.RUN_SPEED);
  }

  getWalkSpeed(): number {
    return this.#cell(NPC_DATA.WALK_SPEED);
  }

  getAttackDistance(): number {
    return this.#cell(NPC_DATA.ATK_DISTANCE) / 100;
  }

  /** The weapon that nobody sees, a row of the weapon table; 0 for bare hands. */
  getWeaponItemNo(): number {
    return this.#cell(NPC_DATA.WEAPON_ITEM);
  }

  /** A summon's row has its health as it is, a monster's has it for each level. */
  getMaxHp(isSummon?: boolean): number {
    return this.#cell(NPC_DATA.HP) * (isSummon ? 1 : this.getLevel());
  }

  getLevel(): number {
    return this.#cell(NPC_DATA.LEVEL);
  }

  getDefense(): number {
    return this.#cell(NPC_DATA.DEFENSE);
  }

  getMagicDefense(): number {
    return this.#cell(NPC_DATA.MAGIC_DEFENSE);
  }

  /** Metres; 0 where the table doesn't say. */
  getHeight(): number {
    return this.#cell(NPC_DATA.HEIGHT) / 100;
  }

  #cell(column: number): number {
    return cellNumbers(this.data)[column] ?? 0;
  }
}

declare global {
  var NpcStats: typeof import('./NpcStats').NpcStats;
}
globalThis.NpcStats = NpcStats;
