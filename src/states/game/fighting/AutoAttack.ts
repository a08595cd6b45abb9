import { SkillToObjCmd } from '#src/objects/commands/SkillToObjCmd';
import { SkillToSelfCmd } from '#src/objects/commands/SkillToSelfCmd';
import { StopCmd } from '#src/objects/commands/StopCmd';
import { isPlayer, type ZoneObject } from '#src/objects/ZoneObject';
import { attackableObjects, type Targeting } from './Targeting';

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

/** On a boss that the gate refuses, Auto would stand idle for ever. */
const isWorthFighting = (object: ZoneObject) => autoMayEngage(object) && GC.canAttackBossLevel(object, false);

/** Auto: while it is on, the nearest monster is attacked whenever the target is none worth fighting. */
export class AutoAttack {
  isOn = false;
  readonly #targeting: Targeting;
  #lookedAt = 0;
  /** The target on which the gate refused the attack: it is held, but not fought yet. */
  #refused: ZoneObject | null = null;

  constructor(targeting: Targeting) {
    this.#targeting = targeting;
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
    this.#refused = null;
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
    if (!this.isOn || autoMayEngage(object)) return false;
    this.#engage();
    return true;
  }

  update(now: number): void {
    // An attack order would cut the cast short.
    if (!this.isOn || skillCastInFlight()) return;
    const prey = this.heldPrey();
    // Either ends the attack and leaves the target.
    if (MC?.isDead || GC.isStunned(false)) this.#refused = prey;
    if ((prey && prey !== this.#refused) || now - this.#lookedAt < AUTO_ATTACK_INTERVAL) return;
    this.#lookedAt = now;
    // It stands by in silence, where the gate would say twice a second why not.
    if (!MC || MC.isDead || MC.mountNpcId || MC.backSeatOf || GC.isStunned(false)) return;
    this.#engage();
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
    this.#refused = GC.attackObj(prey) instanceof StopCmd ? prey : null;
  }
}
