import type { Material, Texture } from 'three';
import type { EventEmitter } from '../../util/EventEmitter';

/** What a name plate asks of the game object that it names. What isn't known yet is unset. */
export interface PlateObject extends EventEmitter {
  /** "local" for the player, "char" for other players, "mob", "npc" or "item". */
  readonly type: string;
  readonly serverObjectIdx: number;
  readonly name: string;
  /** It is the player's target. */
  readonly selected?: boolean;
  readonly pawn?: PlatePawn | null;
  readonly hp?: number;
  readonly maxHp?: number;

  // Players
  readonly mp?: number;
  readonly maxMp?: number;
  readonly accessLevel?: number;
  readonly clanName?: string;
  readonly clanGrade?: number;
  readonly legendLevel?: number | string;
  /** The player runs a stall. */
  readonly vending?: boolean;
  readonly shopName?: string;

  // Monsters and villagers
  readonly isBoss?: boolean;
  readonly stats?: { getLevel(): number } | object | null;

  // Things on the ground
  readonly item?: { readonly itemType: number } | null;
}

/** What shows the object in the world, its plate included. */
export interface PlatePawn {
  readonly _destroyed?: boolean;
  readonly nameTag?: {
    readonly visible: boolean;
    readonly renderSprite: { readonly material: Material & { readonly map: Texture | null } };
  } | null;
}

export const isPlayer = ({ type }: PlateObject) => type === 'char' || type === 'local';
/** Whether it can be hurt. */
export const hasGauges = (object: PlateObject) => object.type === 'mob' || isPlayer(object);
