import type { MoCommand } from './commands/MoCommand';
import type { GameObject } from './GameObject';

/** An object that moves and acts, by one command at a time. */
export interface ActorObject extends GameObject {
  /** Centimetres per second. */
  moveSpeed: number;
  /** Radians about Z. */
  direction: number;
  activeCmd: MoCommand | null;
  nextCmd: MoCommand | null;
  isDead: boolean;
  walking?: boolean;
}
