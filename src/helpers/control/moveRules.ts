/** What keeps the player from walking. Each question says why, if asked to. */
import { FLAG_ING, ING } from '../../gamedata/combat/statusFlags';
import type { GroundPoint } from '../../maps/types';
import { RareNotice, refuse } from './refusals';

/** So long after its end a stun still holds: a flag that the server never clears can't lock the player for good. */
const STUN_LOCK_GRACE_MS = 3000;
const STUN_NOTIFY_MS = 1500;
const STALL_NOTIFY_MS = 3000;
const BACK_SEAT_NOTIFY_MS = 3000;
const FUEL_NOTIFY_MS = 3000;
const EGG_GATE_NOTIFY_MS = 4000;

const stunNotice = new RareNotice(STUN_NOTIFY_MS);
const stallNotice = new RareNotice(STALL_NOTIFY_MS);
const backSeatNotice = new RareNotice(BACK_SEAT_NOTIFY_MS);
const fuelNotice = new RareNotice(FUEL_NOTIFY_MS);
const eggGateNotice = new RareNotice(EGG_GATE_NOTIFY_MS);

export function canMoveNow(notify: boolean): boolean {
  // The order would wait in the queue, and begin after a revival, though the server has refused it.
  if (MC?.isDead) return false;
  if (isStunned(notify) || isKeepingStall(notify) || isBackSeatRider(notify) || isOutOfFuel(notify)) return false;
  if (RedLight.isRunner() && !RedLight.isRacing()) return refuse(notify, '[Red Light] Hold your position.');
  // The server would keep the player in place, and not say so.
  return Duel.phase !== Duel.PHASE.COUNTDOWN && !LastManStanding.blocksLocalMoves();
}

export function isStunned(notify: boolean): boolean {
  const status = MC?.ingStatus;
  if (!status?.hasFlag(FLAG_ING.FAINTING)) return false;
  const endTime = status.statuses[ING.FAINTING]?.endTime ?? 0;
  if (endTime <= 0 || Date.now() > endTime + STUN_LOCK_GRACE_MS) return false;
  if (notify) stunNotice.tell('You are stunned.');
  return true;
}

/** Whoever has a stall open stays behind it. */
export function isKeepingStall(notify: boolean): boolean {
  if (!MC?.myShopOpen) return false;
  if (notify) stallNotice.tell('You cannot move while your shop is open. Press V to close it.');
  return true;
}

export function isBackSeatRider(notify: boolean): boolean {
  const driver = MC?.backSeatOf;
  if (!driver) return false;
  if (notify) {
    const whose = driver.name ? `${driver.name}'s` : 'the';
    backSeatNotice.tell(
      `You are riding in ${whose} back seat -- use Ride Request, or double-click the driver, to get off.`,
    );
  }
  return true;
}

export function isOutOfFuel(notify: boolean): boolean {
  if (!MC?.driving || MC.inventory.getCartFuel() !== 0) return false;
  if (notify) fuelNotice.tell('Your cart is out of fuel -- use Engine Fuel to refuel it.');
  return true;
}

/** Whoever carries the dragon egg stays on its route: from anywhere else the server would snap them back. */
export function allowedDestination(x: number, y: number): GroundPoint {
  if (!DragonEgg.isCarrier() || !DragonEgg.onArena()) return { x, y };
  const allowed = DragonEgg.clampCarrierMove(x, y);
  if (allowed.gate === 'bridge') {
    eggGateNotice.tell('[Dragon Egg] The Dragon Seal is closed -- your escorts must hold the switches.');
  } else if (allowed.gate) {
    eggGateNotice.tell('[Dragon Egg] The guardian bars the Nest Gate -- gather the lure fruit or defeat it.');
  }
  return allowed;
}
