import { Bridge } from './props/Bridge';
import { burst, clearBursts, updateBursts } from './props/Burst';
import { Lure, Switch } from './props/errands';
import { CarrierHalo, GroundAura, GuardianMark } from './props/marks';
import { RouteLine } from './props/RouteLine';
import { Altar, Barrier, Nest, Ward } from './props/stations';

/** The art of the egg events. A prop is its maker's; bursts are the family's, and `update` moves them all. */
export const DragonEggFx = {
  GroundAura,
  Altar,
  Ward,
  Nest,
  Barrier,
  Switch,
  Lure,
  Bridge,
  GuardianMark,
  CarrierHalo,
  RouteLine,
  burst,
  update: updateBursts,
  clearAll: clearBursts,
};

declare global {
  var DragonEggFx: typeof import('./DragonEggFx').DragonEggFx;
}
globalThis.DragonEggFx = DragonEggFx;
