import type { ActorStats, VisibleParts } from '../gamedata/character/types';
import type { ActorObject } from './ActorObject';

/** A player in the zone. */
export interface CharObject extends ActorObject {
  name: string;
  level: number;
  job: number;
  /** 0 for men, 1 for women. */
  gender: number;
  hp?: number;
  maxHp?: number;
  mp?: number;
  maxMp?: number;
  /** Above 0 for staff. */
  accessLevel: number;
  visParts: VisibleParts | null;
  stats: ActorStats;
  /** The player runs a stall. */
  vending: boolean;
  shopName: string;
  /** In a cart. */
  driving: boolean;
  /** What the player rides; 0 for nothing. */
  mountNpcId: number;
  /** In whose cart the player sits behind the driver. */
  backSeatOf: CharObject | null;
  clanName?: string;
  clanGrade?: number;
  legendLevel?: number | string;
  getBackSeatRider(): CharObject | null;
}
