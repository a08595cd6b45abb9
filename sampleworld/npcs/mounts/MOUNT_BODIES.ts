/*
 * Gives a mount's body by its folder name, as a function that takes the pace and returns the
 * creature. Bodies with a fixed look are listed directly, while bears and horses are wrapped to
 * add their colours. A name that isn't a key yields undefined.
 */
import type { Npc } from '../Npc';
import { bear } from './bear';
import { hen } from './hen';
import { horse } from './horse';
import { scorpion } from './scorpion';
import { dragon, sphinx } from './winged';

/** The creatures of the game's roster of mounts, by their folders. */
export const MOUNT_BODIES: Readonly<Record<string, (pace: number) => Npc>> = {
  NEO_CHICKEN: hen,
  LUCKY_GIRL: (pace) => bear(pace, { coat: 'bronze', points: 'saddle', cloth: 'moss' }),
  PRINCESS_WIMBLE: (pace) => bear(pace, { coat: 'snow', points: 'blossom', cloth: 'rose', crowned: true }),
  EMBER_SCORPION: scorpion,
  SPHINX: sphinx,
  // One horse body serves three mounts; the optional horn and stars set them apart, and AURELIA
  // has neither.
  SILVERHORN: (pace) => horse(pace, { coat: 'snow', mane: 'heather', socks: 'silver', cloth: 'lake', horn: 'steel' }),
  AURELIA: (pace) => horse(pace, { coat: 'wheat', mane: 'linen', socks: 'linen', cloth: 'ember' }),
  ASTRAL_STEED: (pace) => horse(pace, { coat: 'night', mane: 'frost', socks: 'dusk', cloth: 'charm', stars: 'lamp' }),
  DUSK_DRAGON: dragon,
};
