import { PARTY_REQ_JOIN, PARTY_REQ_MAKE, TRADE_ACTION_REQUEST } from '../../constants/serverCodes';
import { isWithin } from '../../util/isWithin';
import { CastGates } from './CastGates';
import { BASIC_COMMAND } from './skillRules';
import type { Command, GroundItem, Place } from './types';

/** Metres within which the pick-up command looks for items. */
const PICKUP_SEARCH_RANGE = 30;
/** How long a drop is reserved for its owner and the owner's party. */
const DROP_RESERVE_MS = 30_000;
/** The answer to a request takes its time. */
const PICKUP_SAME_DROP_MS = 1000;
/** A drop that the server doesn't hand over is set aside for a while. */
const PICKUP_GIVE_UP_TRIES = 3;
const PICKUP_GIVE_UP_MS = 10_000;
/** The same notice isn't repeated before. */
const PICKUP_NOTICE_MS = 2000;

/** Ownership is told by the low half of a character's tag. */
const ownerTagOf = (tag: number): number => tag & 0xffff;

const distance = (a: Place, b: Place): number => Math.hypot(a.x - b.x, a.y - b.y, a.z - b.z);

/** The orders that everybody can give from the first day: sit, pick up, invite, trade, offer a ride. */
export abstract class SkillCommands extends CastGates {
  _pickupWalk: Command | null = null;
  _pickupMsg = '';
  _pickupMsgAt = 0;

  _useCommand(command: number): void {
    if (command === BASIC_COMMAND.SIT) netGame?.toggleSit();
    else if (command === BASIC_COMMAND.PICK_ITEM) this._pickupNearestItem();
    else if (command === BASIC_COMMAND.PARTY) invite();
    else if (command === BASIC_COMMAND.EXCHANGE) this._requestTradeWithTarget();
    else if (command === BASIC_COMMAND.BOARD_CART) ride();
    else console.warn('Used unimplemented basic command:', command);
  }

  _requestTradeWithTarget(): void {
    const target = MC?.target?.object;
    if (target?.type !== 'char') {
      GCM.system('Select a player to trade with.');
    } else if (MC?.trade?.active) {
      GCM.system('You are already in a trade.');
    } else {
      netGame?.tradeReply(TRADE_ACTION_REQUEST, target.serverObjectIdx);
      GCM.system(`Trade request sent to ${target.name || 'the player'}.`);
    }
  }

  /** Whether the item isn't reserved for somebody else. */
  _mayLootDrop({ ownerTag, droppedAt }: GroundItem): boolean {
    if (!ownerTag || !MC || ownerTag === ownerTagOf(MC.uniqueTag)) return true;
    if (!isWithin(DROP_RESERVE_MS, droppedAt)) return true;
    const { party } = MC;
    return Boolean(party?.exists && party.members.some(({ serverTag }) => ownerTagOf(serverTag) === ownerTag));
  }

  /** Walks to the nearest item on the ground and asks for it. */
  _pickupNearestItem(): void {
    if (!MC) return;
    // A new order waits in the queue for a frame.
    if (this._pickupWalk && (this._pickupWalk === MC.activeCmd || this._pickupWalk === MC.nextCmd)) return;

    const item = this.#nearestItem(MC.position);
    if (!item || isWithin(PICKUP_SAME_DROP_MS, item._pickupAskedAt ?? 0)) return;
    const walk = GC.moveToObj(item);
    if (!walk || !GC.canMoveNow(false)) return;
    this._pickupWalk = walk;
    walk.on('finish', () => {
      MC?.pawn?.playPickupMotion?.();
      item._pickupAskedAt = Date.now();
      item._pickupTries = (item._pickupTries ?? 0) + 1;
      if (item._pickupTries >= PICKUP_GIVE_UP_TRIES) {
        item._pickupTries = 0;
        item._pickupSkipUntil = Date.now() + PICKUP_GIVE_UP_MS;
      }
      netGame?.pickupItem(item.serverObjectIdx);
    });
  }

  /** Says why there is none. */
  #nearestItem(from: Place): GroundItem | null {
    let nearest: GroundItem | null = null;
    let best = PICKUP_SEARCH_RANGE;
    let reserved = false;
    let setAside = false;
    for (const object of GZM.objects?.objects ?? []) {
      if (object.type !== 'item') continue;
      const item = object as GroundItem;
      const away = distance(from, item.position);
      if (away > best) continue;
      if (!this._mayLootDrop(item)) {
        reserved = true;
      } else if ((item._pickupSkipUntil ?? 0) > Date.now()) {
        setAside = true;
      } else {
        nearest = item;
        best = away;
      }
    }
    if (nearest) return nearest;
    if (reserved) this.#notice('The items nearby are still reserved for another player.');
    else if (setAside) this.#notice('That item cannot be picked up right now.');
    else this.#notice('No item nearby to pick up.');
    return null;
  }

  #notice(text: string): void {
    if (text === this._pickupMsg && isWithin(PICKUP_NOTICE_MS, this._pickupMsgAt)) return;
    GCM.system(text);
    this._pickupMsg = text;
    this._pickupMsgAt = Date.now();
  }
}

function invite(): void {
  const target = MC?.target;
  if (!MC || !target) return;
  const { party, serverObjectIdx, uniqueTag } = MC;
  if (target.serverObjectIdx === serverObjectIdx) GCM.system('You cannot invite yourself to a party.');
  else if (!party?.exists) netGame?.partyRequest(PARTY_REQ_MAKE, target.serverObjectIdx);
  else if (party.leaderTag === uniqueTag) netGame?.partyRequest(PARTY_REQ_JOIN, target.serverObjectIdx);
  else GCM.system('Only the party leader can send party invites.');
}

/** Ends a ride, or offers one. */
function ride(): void {
  if (!MC) return;
  const target = MC.target?.object ?? null;
  if (MC.backSeatOf || (target && target === MC.getBackSeatRider())) GC.endRide();
  else GC.offerRide(target);
}
