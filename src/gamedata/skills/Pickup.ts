import type { MoCommand } from '../../objects/commands/MoCommand';
import type { ItemObject } from '../../objects/ItemObject';
import type { MyCharacter } from '../../objects/MyCharacter';
import { isPaused } from '../../util/isPaused';
import { isWithin } from '../../util/isWithin';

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

/** An item on the ground, with what the pick-up command remembers of it. */
export interface GroundItem extends ItemObject {
  _pickupAskedAt?: number;
  /** Requests since it was last set aside. */
  _pickupTries?: number;
  _pickupSkipUntil?: number;
}

type Looter = Pick<MyCharacter, 'uniqueTag' | 'party'>;

/** Ownership is told by the low half of a character's tag. */
const ownerTagOf = (tag: number): number => tag & 0xffff;

/** Whether the item isn't reserved for somebody else. */
export function _mayLootDrop({ uniqueTag, party }: Looter, { ownerTag, droppedAt }: GroundItem): boolean {
  if (!ownerTag || ownerTag === ownerTagOf(uniqueTag)) return true;
  if (!isWithin(DROP_RESERVE_MS, droppedAt)) return true;
  return party.members.some(({ serverTag }) => ownerTagOf(serverTag) === ownerTag);
}

/** The pick-up command, and what it remembers from one press to the next. */
export class Pickup {
  /** The walk of the last press that was taken. */
  _pickupWalk: MoCommand | null = null;
  /** The last notice, and when it was shown. */
  _pickupMsg = '';
  _pickupMsgAt = 0;

  /** Walks to the nearest item on the ground and asks for it. */
  fetchNearest(player: MyCharacter): void {
    // A new order waits in the queue for a frame.
    if (this._pickupWalk && (this._pickupWalk === player.activeCmd || this._pickupWalk === player.nextCmd)) return;

    const item = this.#nearestItem(player);
    if (!item || isWithin(PICKUP_SAME_DROP_MS, item._pickupAskedAt ?? 0)) return;
    const walk = GC.moveToObj(item);
    if (!walk || !GC.canMoveNow(false)) return;
    this._pickupWalk = walk;
    walk.on('finish', () => {
      player.pawn?.playPickupMotion?.();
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
  #nearestItem(player: MyCharacter): GroundItem | null {
    let nearest: GroundItem | null = null;
    let best = PICKUP_SEARCH_RANGE;
    let reserved = false;
    let setAside = false;
    for (const object of GZM.objects?.objects ?? []) {
      if (object.type !== 'item') continue;
      const item = object as GroundItem;
      const away = player.position.distanceTo(item.position);
      if (away > best) continue;
      if (!_mayLootDrop(player, item)) {
        reserved = true;
      } else if (isPaused(PICKUP_GIVE_UP_MS, item._pickupSkipUntil ?? 0)) {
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
