import type { FramingWish } from '#src/helpers/views/framing';
import type { Pawn } from '#src/pawns/Pawn';

export type InfoRow = readonly [label: string, value: string];

/** What stands on the fitting room's turntable, and what the room says of it. */
export interface Subject {
  kind: 'character' | 'mount' | 'pet' | 'cart';
  subLine: string;
  rows: readonly InfoRow[];
  /** The angle that it starts from, in radians; else it shows its front. */
  yaw?: number;
  /** Takes the stage's width over its height. */
  framing(aspect: number): FramingWish;
  /** Calls back once the tables that its pawn is made of are there. */
  waitForData(then: () => void): void;
  /** A pawn that is destroyed meanwhile never gets ready. */
  makePawn(ready: () => void): Pawn;
}

/** Metres: the highest point, and the widest reach from the axis. */
export interface SubjectSize {
  top: number;
  radius: number;
  /** How far below the floor the picture begins, for feet or wheels that come near the camera. */
  floor?: number;
}

/** The room that is left around what was measured. */
export const PREVIEW_PAD = 1.12;
