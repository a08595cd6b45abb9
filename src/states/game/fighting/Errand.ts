import { MoveToPosCmd } from '#src/objects/commands/MoveToPosCmd';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { isWithin } from '#src/util/isWithin';
import type { Following } from '../Following';

/** So many milliseconds a talk or a shop may take to open, or to follow on another. */
const GREETING_MS = 1500;

/** What the player does beside the fight: a walk, and the talk, menu or shop that it has led to. */
export class Errand {
  readonly #following: Following;
  #host: ZoneObject | null = null;
  #seenAt = 0;

  constructor(following: Following) {
    this.#following = following;
  }

  /** To be asked in every frame: whoever stands near is met within one. */
  isUnderWay(target: ZoneObject | null, now: number): boolean {
    const host = target?.type === 'npc' || target?.vending ? target : null;
    const isWalking = (MC?.nextCmd ?? MC?.activeCmd) instanceof MoveToPosCmd && !this.#following.isChasing;
    const isBusy = isWalking || host !== this.#host || isServed();
    if (isBusy) this.#seenAt = now;
    this.#host = host;
    return isBusy || (host !== null && isWithin(GREETING_MS, this.#seenAt));
  }
}

/** Neither a stall nor the union's shop watches how far an NPC is. */
const isServed = () =>
  Boolean(ui.isNpcServing() || ui.findDialog(ui.VendShopDialog) || ui.findDialog(ui.UnionShopDialog));
