import type { McStats } from '../gamedata/character/McStats';
import type { ReportedFigures } from '../gamedata/character/types';
import type { CharObject } from './CharObject';
import type { GORef } from './GORef';

/** The local player. What it has, from the bag to its friends, each model adds by itself: see `playerModels.ts`. */
export interface MyCharacter extends CharObject, ReportedFigures, PlayerModels {
  uniqueTag: number;
  union: number;
  stamina: number;
  skillPoints: number;
  stats: McStats;
  /** What the player has selected. */
  target: GORef | null;
  /** The server's figures of the summon gauge, unset until they first come. */
  svSummonGauge?: number;
  svSummonGaugeMax?: number;
  /** Which cast, and at whom, the server may be repeating by itself; -1 for none. */
  _autoSkillIdx: number;
  _autoSkillTarget: number;
}
