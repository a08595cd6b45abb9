import type * as THREE from 'three';
import type { Status } from './statuses';

/** What decides a fight. */
export interface Figures {
  level: number;
  maxHp: number;
  attack: number;
  defense: number;
  accuracy: number;
  dodge: number;
  /** Of 700. */
  critical: number;
  /** 100 is normal. */
  attackSpeed: number;
  /** How long a swing lasts at that speed, in milliseconds. */
  swingMs: number;
  /** Metres. */
  reach: number;
}

/** Whoever walks, fights and dies in a zone: players and creatures. */
export interface Fighter {
  readonly objectIdx: number;
  /** 0 for creatures. */
  readonly characterId: number;
  readonly zoneNo: number;
  readonly position: THREE.Vector2;
  /** Where the legs carry it; nothing while it stands. */
  goal: THREE.Vector2 | null;
  /** Centimetres per second. */
  readonly pace: number;
  /** Below zero after a killing blow. */
  hp: number;
  readonly figures: Figures;
  /** Whom it fights. */
  foe: Fighter | null;
  /** When the next blow may fall, by the zones' clock. */
  nextBlowAt: number;
  readonly statuses: Status[];
  /** A blow has hit, or just missed. */
  flinch(attacker: Fighter): void;
  /** The last blow has fallen. */
  fall(victor: Fighter): void;
}

export const isDead = ({ hp }: Fighter): boolean => hp <= 0;

/** Whether the fighter is still there to be hit. */
export const isPresent = (fighter: Fighter, zoneNo: number): boolean =>
  fighter.objectIdx !== 0 && fighter.zoneNo === zoneNo && !isDead(fighter);
