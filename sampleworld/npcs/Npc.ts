import type { Film } from '../rigs/Puppet';
import type { Rig } from '../rigs/Rig';
import type { Shape } from '../shapes/Shape';

/** A body of the sample world, with what it does by the name of the motion's file. */
export interface Npc {
  rig: Rig;
  /** Tied to the skeleton. */
  shape: () => Shape;
  acts: Readonly<Record<string, Film>>;
}
