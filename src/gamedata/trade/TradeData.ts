import { TRADE_ACTION_REQUEST } from '../../constants/serverCodes';
import type { Item } from '../../net/packets/values/packedItem';
import { addPlayerModel } from '../../objects/playerModels';
import { EventEmitter } from '../../util/EventEmitter';

interface Offer {
  /** Where it lies in the server's item array. One slot backs one offer at most. */
  invSlot: number;
  /** A copy, whose quantity is what is offered. */
  item: Item;
}

const SLOTS = 10;
const emptySlots = () => new Array(SLOTS).fill(undefined);

/**
 * The trade with another player. The server relays the partner's side, and never echoes the own: that is written here as
 * it is sent. Emits `changed`, and `ended` when a running trade stops.
 */
export class TradeData extends EventEmitter<{ changed: []; ended: [] }> {
  static readonly SLOTS = SLOTS;

  active = false;
  targetIdx = 0;
  targetName = '';
  myOffer: (Offer | undefined)[] = emptySlots();
  theirOffer: (Item | undefined)[] = emptySlots();
  myRuridu = 0;
  theirRuridu = 0;
  myLocked = false;
  theirLocked = false;
  myConfirmed = false;
  /** The indexes of those who were asked and haven't answered: nobody else can accept. */
  readonly asked = new Set<number>();

  reset(): void {
    this.active = this.myLocked = this.theirLocked = this.myConfirmed = false;
    this.targetIdx = this.myRuridu = this.theirRuridu = 0;
    this.targetName = '';
    this.myOffer = emptySlots();
    this.theirOffer = emptySlots();
  }

  /** Asks another player for a trade, which begins when they accept. */
  request({ serverObjectIdx, name }: { serverObjectIdx: number; name?: string }): void {
    if (this.active) {
      GCM.system('You are already in a trade.');
      return;
    }
    this.asked.add(serverObjectIdx);
    netGame?.tradeReply(TRADE_ACTION_REQUEST, serverObjectIdx);
    GCM.system(`Trade request sent to ${name || 'the player'}.`);
  }

  /** A running trade ends first, so that its window closes without cancelling the new one. */
  begin(targetIdx: number, targetName: string): void {
    this.end();
    this.reset();
    this.#change({ active: true, targetIdx, targetName });
  }

  /** Tells the server nothing. */
  end(): void {
    if (!this.active) return;
    this.reset();
    this.emit('ended');
  }

  /** The server ends a trade with the zone, and tells only the one who stays. */
  leaveZone(): void {
    this.asked.clear();
    this.end();
  }

  isPartner(objectIdx: number): boolean {
    return this.active && objectIdx === this.targetIdx;
  }

  /** -1 when all are filled. */
  firstFreeSlot(): number {
    return this.myOffer.indexOf(undefined);
  }

  hasInvSlot(invSlot: number): boolean {
    return this.myOffer.some((offer) => offer?.invSlot === invSlot);
  }

  setMyOffer(tradeSlot: number, invSlot: number, item?: Item | null): void {
    this.myOffer[tradeSlot] = item ? { invSlot, item } : undefined;
    this.emit('changed');
  }

  setTheirOffer(tradeSlot: number, item?: Item | null): void {
    this.theirOffer[tradeSlot] = item ?? undefined;
    this.emit('changed');
  }

  setMyRuridu(myRuridu: number): void {
    this.#change({ myRuridu });
  }

  setTheirRuridu(theirRuridu: number): void {
    this.#change({ theirRuridu });
  }

  setMyLocked(): void {
    this.#change({ myLocked: true });
  }

  setTheirLocked(): void {
    this.#change({ theirLocked: true });
  }

  setMyConfirmed(): void {
    this.#change({ myConfirmed: true });
  }

  #change(fields: Partial<TradeData>): void {
    Object.assign(this, fields);
    this.emit('changed');
  }
}

declare global {
  var TradeData: typeof import('./TradeData').TradeData;
  interface PlayerModels {
    trade: TradeData;
  }
}
globalThis.TradeData = TradeData;
addPlayerModel('trade', () => new TradeData());
