/** Who rides which creature, and who sits behind whom. */

import { CART_SLOT } from '#src/gamedata/bag/CarriedItems';
import { CartData } from '#src/gamedata/pets/CartData';
import { MountData } from '#src/gamedata/pets/MountData';
import { cartFuel, mountRiding, mountState } from '#src/net/packets/game/pets/mounts';
import { FIRST_CART_SLOT } from '../../itemRows';
import type { Player } from '../types';
import { notice } from './notices';

export const ON_FOOT = 0;
/** Percent. */
const FULL_TANK = 100;

/** Who sits behind a driver. */
export const passengers = new WeakMap<Player, Player>();

export const driverOf = (passenger: Player): Player | undefined =>
  [...passenger.zones.players].find((driver) => passengers.get(driver) === passenger);

/** On a creature or in a back seat: from there nobody fights, sits down or gets into a cart. */
export const isCarried = (player: Player): boolean => player.mountNpcId !== ON_FOOT || driverOf(player) !== undefined;

/** Not on their own feet. */
export const isRiding = (player: Player): boolean => player.isDriving || isCarried(player);

export const cartOf = ({ character: { bag } }: Player) =>
  CartData.SLOT_NAMES.map((_, slot) => bag.at(FIRST_CART_SLOT + slot));

export function tellStable(player: Player): void {
  const { character, mountNpcId } = player;
  const speeds = MountData.MOUNTS.map(({ speed }) => speed);
  player.push(mountState, { count: speeds.length, owned: character.mounts ?? 0, mountNpcId, speeds });
}

/** As others see it. */
export const rideOf = ({ objectIdx, mountNpcId, pace }: Player) => ({ objectIdx, mountNpcId, moveSpeed: pace });

export function ride(player: Player, mountNpcId: number): void {
  if (mountNpcId === player.mountNpcId) return;
  player.mountNpcId = mountNpcId;
  player.push(mountRiding, { ...rideOf(player), moveSpeed: player.moveSpeed });
  player.tellOthers(mountRiding, rideOf(player));
  tellStable(player);
}

/** False for a creature that is in the stable already. */
export function tame(player: Player, npcId: number): boolean {
  const { character } = player;
  const owned = character.mounts ?? 0;
  if (MountData.maskHas(owned, npcId)) {
    notice(player, 'That creature is yours already.');
    return false;
  }
  character.mounts = owned + 2 ** MountData.slot(npcId);
  tellStable(player);
  return true;
}

/** Percent; an engine keeps it where other things keep their life span. */
export const fuelOf = (player: Player): number => cartOf(player)[CART_SLOT.ENGINE]?.lifespan ?? 0;

/** Fills the tank by so many percent, or drains it. False if that changes nothing. */
export function changeFuel(player: Player, percent: number): boolean {
  const engine = cartOf(player)[CART_SLOT.ENGINE];
  const fuel = Math.min(FULL_TANK, Math.max(0, fuelOf(player) + percent));
  if (!engine || fuel === engine.lifespan) return false;
  engine.lifespan = fuel;
  player.push(cartFuel, { slot: CART_SLOT.ENGINE, fuel });
  return true;
}
