import type { Item } from '../../net/packets/values/packedItem';

/** How commands, pawns, hit effects and tooltips ask about an actor, whatever its kind. */
export interface ActorStats {
  readonly object: object;
  /** 100 is normal, higher is faster. */
  getAttackSpeed(): number;
  /** Metres. */
  getAttackDistance(): number;
}

/**
 * How a worn piece enters the sums of the stats. Its table row brings two flat bonuses; on top of them it carries either
 * a gem (`gem`) or a rolled stat option (`statsOpt`), which the gem table explains.
 */
export type WornItem = Pick<Item, 'itemType' | 'itemNo' | 'gem' | 'statsOpt' | 'durability'>;

/** What the stats ask of the character's items, many times for each figure: the look-up must not search the bag. */
interface ItemsBySlot {
  findByLocSlot(location: number, slotNo: number): WornItem | null | undefined;
}

/** What is seen of a character's equipment, by `AVTBODYPART`. */
export type VisibleParts = readonly ({ readonly itemNo: number } | null | undefined)[];

/** What the server reports of the local player now and then; each is unset until it first does. */
export interface ReportedFigures {
  maxHp?: number;
  maxMp?: number;
  svAttack?: number;
  svDefense?: number;
  svMagicDefense?: number;
  svAccuracy?: number;
  svDodge?: number;
  svCritical?: number;
  svAttackSpeed?: number;
  svMagicAttack?: number;
  svCriticalDefense?: number;
  svHealPower?: number;
  svBuffPower?: number;
  svCraftQuality?: number;
  svHpRecovery?: number;
  svMpRecovery?: number;
  svBlockRate?: number;
}

/** What the local player's stats are computed from. */
export interface StatsOwner extends ReportedFigures {
  level: number;
  job?: number;
  hp?: number;
  mp?: number;
  /** In a cart. */
  driving?: boolean;
  inventory?: ItemsBySlot | null;
  skills?: { readonly effects: readonly LearnedEffect[] } | null;
  ingStatus?: { getMoveSpeedDelta(base: number): number } | null;
  visParts?: VisibleParts | null;
}

/** One of the three effect groups of a learned skill. */
export interface LearnedEffect {
  /** It lasts for as long as the skill is known. */
  passive: boolean;
  /** In the server's numbering, which is that of `ABILTYPE` up to 41. */
  stat: number;
  value: number;
  percent: number;
}
