import { AttackCmd } from '#src/objects/commands/AttackCmd';
import { SkillToObjCmd } from '#src/objects/commands/SkillToObjCmd';
import { SkillToSelfCmd } from '#src/objects/commands/SkillToSelfCmd';
import { StopCmd } from '#src/objects/commands/StopCmd';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { isPlayer, type ZoneObject } from '#src/objects/ZoneObject';
import { isWithin } from '#src/util/isWithin';
import type { Following } from '../Following';
import { Errand } from './Errand';
import { attackableObjects, isInSearchRange, type Targeting } from './Targeting';

/** Milliseconds between two looks around. */
const AUTO_ATTACK_INTERVAL = 500;

/** Players and their summons are fought by hand only. */
export function autoMayEngage(object: ZoneObject): boolean {
  return !isPlayer(object) && !object.isSummon;
}

export function skillCastInFlight(): boolean {
  return isCast(MC?.activeCmd) || isCast(MC?.nextCmd);
}

const isCast = (command: unknown) => command instanceof SkillToObjCmd || command instanceof SkillToSelfCmd;

/** Where players meet in a duel or a tournament, one boar more would cost them the stake. */
const isAmongRivals = () => Duel.isActive() || KingOfTheDragon.rulesApply() || LastManStanding.isFreeForAll();

/** Auto waits in silence, still lit, where the gate would say twice a second why not. */
export function autoStandsBy({ isDead, mountNpcId, backSeatOf, myShopOpen }: MyCharacter): boolean {
  return isDead || mountNpcId > 0 || backSeatOf !== null || myShopOpen || GC.isStunned(false) || isAmongRivals();
}

/** On a boss that the gate refuses, Auto would stand idle for ever. */
const isWorthFighting = (object: ZoneObject) => autoMayEngage(object) && GC.canAttackBossLevel(object, false);

/** Auto: while it is on, the nearest monster is attacked whenever the target is none worth fighting. */
export class AutoAttack {
  isOn = false;
  readonly #targeting: Targeting;
  readonly #errand: Errand;
  #lookedAt = 0;
  /** Whom the player's last attack was for. What was only selected is left alone. */
  #foe: ZoneObject | null = null;
  /** The target that is held, but not fought: the gate has refused the attack, or something has ended it. */
  #spared: ZoneObject | null = null;

  constructor(targeting: Targeting, following: Following) {
    this.#targeting = targeting;
    this.#errand = new Errand(following);
  }

  /** The Auto button. Nothing else switches it off in play: neither death nor an empty field. */
  switch(on: boolean): void {
    this.reset();
    this.isOn = on;
    if (on) this.#engage();
  }

  reset(): void {
    this.isOn = false;
    this.#lookedAt = 0;
    this.#foe = this.#spared = null;
  }

  /** The Attack button. */
  attackByHand(): void {
    const targeting = this.#targeting;
    if (!targeting.isAttackable()) targeting.choose(attackableObjects()[0]);
    else if (this.retargets(targeting.target!)) return;
    if (targeting.target) GC.attackObj(targeting.target);
  }

  /** True if Auto keeps an order from this object; it has then gone for a monster, if there is one. */
  retargets(object: ZoneObject): boolean {
    if (!this.isOn || isAmongRivals() || autoMayEngage(object)) return false;
    this.#engage();
    return true;
  }

  update(now: number): void {
    // An attack order would cut the cast short.
    if (!this.isOn || skillCastInFlight()) return;
    const prey = this.heldPrey();
    const isOnErrand = this.#errand.isUnderWay(this.#targeting.target, now);
    // Either ends the attack and leaves the target.
    if (MC?.isDead || GC.isStunned(false)) this.#spared = prey;
    if (prey && prey !== this.#spared && !this.#hasLeft(prey)) return;
    if (isOnErrand || isWithin(AUTO_ATTACK_INTERVAL, this.#lookedAt)) return;
    this.#lookedAt = now;
    if (MC && !autoStandsBy(MC)) this.#engage();
  }

  /** Whether the player has done something else than fight on, such as a step aside, and is through with it. */
  #hasLeft(prey: ZoneObject): boolean {
    const order = MC?.nextCmd ?? MC?.activeCmd;
    if (order instanceof AttackCmd) this.#foe = order.target.object;
    const isThrough = !order || order instanceof StopCmd;
    return isThrough && prey === this.#foe && isInSearchRange(prey);
  }

  /** The target, if it is one that Auto fights. */
  heldPrey(): ZoneObject | null {
    const { target } = this.#targeting;
    return target && this.#targeting.isAttackable() && isWorthFighting(target) ? target : null;
  }

  #engage(): void {
    const prey = this.heldPrey() ?? attackableObjects().find(isWorthFighting);
    if (!prey) return;
    this.#targeting.set(prey);
    this.#spared = GC.attackObj(prey) instanceof StopCmd ? prey : null;
  }
}
