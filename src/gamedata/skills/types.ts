import type { LearnedSkill } from '../../net/packets/game/character/character';
import type { McStats } from '../character/McStats';
import type { StatsOwner } from '../character/types';
import type { SkillData } from './SkillData';

export type { LearnedSkill };

/** What a slot of the quick bar or the emote picker hands over; emotes have no slot of their own. */
export type UsedSkill = Pick<LearnedSkill, 'skillIdx'> & Partial<LearnedSkill>;

export interface CastOptions {
  /** The rotation casts, which decides anew at every turn; its presses are never kept. */
  autoCast?: boolean;
  /** When the key was pressed, if this is another try. */
  pressedAt?: number;
}

/** What the skill rules ask of something in the zone. */
export interface ZoneObject {
  /** "char" for other players, "local" for the player, "mob", "npc" or "item". */
  readonly type: string;
  readonly serverObjectIdx: number;
  readonly position: Place;
  readonly name?: string;
  readonly isDead?: boolean;
  readonly isSummon?: boolean;
  readonly summonOwnerIdx?: number;
  /** Of a summon: its row of the monster table. */
  readonly charIdx?: number;
}

/** Metres. */
export interface Place {
  x: number;
  y: number;
  z: number;
}

/** An item on the ground, with what the pick-up command remembers of it. */
export interface GroundItem extends ZoneObject {
  /** For whom it is reserved: the low half of a character's tag; 0 for nobody. */
  ownerTag: number;
  droppedAt: number;
  _pickupAskedAt?: number;
  /** Requests since it was last set aside. */
  _pickupTries?: number;
  _pickupSkipUntil?: number;
}

/** What somebody is doing. */
export interface Command {
  readonly isSkillCast?: boolean;
  /** The animation plays; not so while walking into range. */
  readonly castActive?: boolean;
  readonly castStartedAt?: number;
  on(event: 'finish', listener: () => void): unknown;
}

/** The local player, as the rules see it. */
export interface Caster extends StatsOwner {
  readonly serverObjectIdx: number;
  readonly uniqueTag: number;
  readonly position: Place;
  readonly isDead: boolean;
  /** What the player rides, 0 for nothing, and in whose cart the player sits behind the driver. */
  readonly mountNpcId: number;
  readonly backSeatOf: ZoneObject | null;
  getBackSeatRider(): ZoneObject | null;
  readonly activeCmd: Command | null;
  readonly nextCmd: Command | null;
  /** What the player has selected; it may be out of sight. */
  readonly target: { readonly serverObjectIdx: number; readonly object: ZoneObject | null } | null;
  readonly pawn: { playPickupMotion?(): void } | null;
  readonly party: {
    readonly exists: boolean;
    readonly leaderTag: number;
    readonly members: readonly { readonly serverTag: number }[];
  } | null;
  readonly trade: { readonly active: boolean } | null;
  readonly stats: McStats;
  readonly skills: SkillData;
  /** Which cast, and at whom, the server may be repeating by itself; -1 for none. */
  _autoSkillIdx: number;
  _autoSkillTarget: number;
  /** The server's figures of the summon gauge, unset until they first come. */
  svSummonGauge?: number;
  svSummonGaugeMax?: number;
}
