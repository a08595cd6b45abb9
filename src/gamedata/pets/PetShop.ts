import { PET_SHOP_NPC } from '../../constants/npcTypes';
import type { ZoneEvents } from '../../helpers/dispatch/types';
import { EventEmitter } from '../../util/EventEmitter';
import { hasBit } from '../../util/hasBit';
import { withCommas } from '../../util/text/withCommas';
import { NPC_FIRST } from './petKinds';

type Catalogue = Extract<ZoneEvents['pet_shop'], { ownedMask: number }>;
export type PetOffer = Catalogue['pets'][number];
export type CostumeOffer = Catalogue['costumes'][number];
/** Every part that isn't 0 is charged; but of Reward Points and Diamonds only one, as the buyer chooses. */
type Price = Pick<PetOffer, 'ruze' | 'rp' | 'diamonds'>;

/** How a buyer pays. */
export const PAY = { ONLY_WAY: 0, RP: 1, DIAMONDS: 2 } as const;

const MASK_BITS = 16;

/** The pet vendor's catalogue. Its rules only spare clicks that could not succeed. */
export class _PetShop extends EventEmitter<{ changed: [] }> {
  readonly SHOP_NPC = PET_SHOP_NPC;

  loaded = false;
  pets: readonly PetOffer[] = [];
  costumes: readonly CostumeOffer[] = [];
  /** A bit for each colour that the character owns. */
  ownedMask = 0;
  /** The account's balances when the catalogue was sent. */
  rp = 0;
  diamonds = 0;

  update(catalogue: Partial<Catalogue>): void {
    this.#take(catalogue);
    this.loaded = true;
    this.emit('changed');
  }

  /** Another character may come next. */
  reset(): void {
    this.#take({});
    this.loaded = false;
  }

  isEitherOr({ rp, diamonds }: Price): boolean {
    return rp > 0 && diamonds > 0;
  }

  priceText({ ruze, rp, diamonds }: Price): string {
    const part = (amount: number, unit: string) => (amount ? `${withCommas(amount)} ${unit}` : '');
    const alternatives = [part(rp, 'RP'), part(diamonds, 'DP')].filter(Boolean).join(' or ');
    return [part(ruze, 'Ruze'), alternatives].filter(Boolean).join(' + ') || 'Free';
  }

  canPay(price: Price, what: 'ruze' | 'rp' | 'dp'): boolean {
    if (what === 'rp') return this.rp >= price.rp;
    if (what === 'dp') return this.diamonds >= price.diamonds;
    return !globalThis.MC?.inventory || MC!.inventory.balance() >= price.ruze;
  }

  /** What the player is short of; empty when the price can be paid. */
  shortfall(price: Price): string {
    const [hasRp, hasDiamonds] = [this.canPay(price, 'rp'), this.canPay(price, 'dp')];
    if (!this.canPay(price, 'ruze')) return 'Ruze';
    if (this.isEitherOr(price)) return hasRp || hasDiamonds ? '' : 'Reward Points or Diamonds';
    if (!hasRp) return 'Reward Points';
    return hasDiamonds ? '' : 'Diamonds';
  }

  ownsColour(npcIdx: number): boolean {
    const bit = npcIdx - NPC_FIRST;
    return bit >= 0 && bit < MASK_BITS && hasBit(this.ownedMask, bit);
  }

  petByNpc(npcIdx: number): PetOffer | null {
    return this.pets.find((pet) => pet.npcIdx === npcIdx) ?? null;
  }

  #take({ pets = [], costumes = [], ownedMask = 0, rp = 0, diamonds = 0 }: Partial<Catalogue>): void {
    Object.assign(this, { pets, costumes, ownedMask, rp, diamonds });
  }
}

declare global {
  var PetShop: _PetShop;
}
globalThis.PetShop = new _PetShop();
