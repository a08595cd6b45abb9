import type { NpcStats } from '../gamedata/character/NpcStats';
import type { ActorObject } from './ActorObject';

/** A monster, a summon or a villager. */
export interface MobObject extends ActorObject {
  /** Its row of the monster table. */
  charIdx: number;
  stats: NpcStats;
  name: string;
  hp?: number;
  maxHp?: number;
  isBoss: boolean;
  isSummon?: boolean;
  summonOwnerIdx?: number;
}
