/*
 * Keeps one escort's egg: its state, its holder, its strength and the time it may lie loose. It
 * rests at the altar until lifted; a carrier who is hit too often or falls drops it, a thief then
 * takes it if nobody lifts it in time, and it comes back weaker if the thief gets away. Each
 * change of state goes through `#become`, which clears holder, lock and clock, so callers set
 * those anew afterwards. News goes out through the `Arena`, which is also told to finish when the
 * egg is delivered or used up.
 */
import * as THREE from 'three';
import type { EventCreature } from '#host/servers/zone/beings/EventCreature';
import { stopFight } from '#host/servers/zone/rules/combat/fighting';
import { Phases } from '#host/servers/zone/rules/events/Phases';
import { walk } from '#host/servers/zone/rules/walking';
import type { Player } from '#host/servers/zone/types';
import { ESCORT_FOES } from '#sampleworld/tables/zones/escortRoute';
import { pointAt, project, recoveryPoint } from '#src/gamedata/escorts/eggRoute';
import { EGG, EGG_FX as FX, MAX_BARS, EGG_REFUSED as REFUSED } from '#src/net/packets/game/escorts/dragonEgg';
import { mobMove } from '#src/net/packets/game/zone/objects';
import { MOVE_MODE } from '#src/net/packets/values/objectCodes';
import { ESCORT, LAYOUT, type PhaseName } from './terms';
import type { Arena } from './types';

/** So long a dropped egg can't be lifted. */
export const LOCK_MS = 3000;
/** Metres that a thief makes off, back along the route. */
const GETAWAY = 40;

/** Where the egg is, who has it, and how much more it can take. */
export class Egg {
  state: number = EGG.NONE;
  /**
   * Hits left before the egg drops. Lifting it off the ground or passing a ward refills them to
   * `maxBars`, which shrinks with each thief that escapes.
   */
  bars = MAX_BARS;
  maxBars = MAX_BARS;
  /** The wards that it has passed; it comes back to the last. */
  wards = 0;
  carrier: Player | null = null;
  thief: EventCreature | null = null;
  /** Runs while it is loose. */
  readonly clock: Phases<PhaseName>;
  /**
   * Counts only while nobody holds the egg; otherwise `position` follows the holder. It is a copy,
   * so moving it leaves the altar in `LAYOUT` alone.
   */
  readonly #lying = new THREE.Vector2().copy(LAYOUT.altar);
  readonly #arena: Arena;
  #lockedUntil = 0;
  /**
   * Full length of the current wait, sent beside the time left so that both can be shown as a
   * share.
   */
  #windowMs = 0;

  constructor(arena: Arena) {
    this.#arena = arena;
    this.clock = new Phases(arena.zones, ESCORT);
  }

  get position(): THREE.Vector2 {
    return (this.carrier ?? this.thief)?.position ?? this.#lying;
  }

  get isLying(): boolean {
    return this.state === EGG.RESTING || this.state === EGG.GROUND;
  }

  /** Its part of the state's push. */
  get told() {
    const { state, bars, maxBars, wards, carrier, thief, clock } = this;
    return {
      eggState: state,
      bars,
      maxBars,
      checkpointsDone: wards,
      recoveryIndex: wards,
      eggPos: this.position,
      carrierIdx: carrier?.objectIdx,
      carrierName: carrier?.character.name,
      thiefIdx: thief?.objectIdx,
      lockLeftMs: Math.max(0, this.#lockedUntil - this.#arena.zones.now),
      ...(thief
        ? { thiefLeftMs: clock.msLeft, thiefTotalMs: this.#windowMs }
        : { groundLeftMs: clock.msLeft, groundTotalMs: this.#windowMs }),
    };
  }

  appear(): void {
    this.#become(EGG.RESTING);
    this.#arena.announce(FX.SPAWN, this.position);
  }

  /** Answers the reason of a refusal. */
  liftBy(player: Player): number | undefined {
    if (!this.isLying) return REFUSED.TAKEN;
    if (player.position.distanceTo(this.position) > LAYOUT.pickupReach) return REFUSED.TOO_FAR;
    if (!this.#arena.zones.isOver(this.#lockedUntil)) return REFUSED.SETTLING;
    // Only a dropped egg is refilled, since `drop` emptied it. One that was set down keeps its
    // cracks: put down with 1 bar, it is lifted with 1 bar.
    if (this.state === EGG.GROUND) this.bars = this.maxBars;
    this.#become(EGG.CARRIED);
    this.carrier = player;
    stopFight(player);
    this.#arena.announce(FX.PICKUP, this.position, player.objectIdx);
  }

  setDown(): void {
    // Read before `#become`, which forgets the carrier.
    const by = this.carrier?.objectIdx;
    this.#become(EGG.RESTING);
    this.#arena.announce(FX.DROP, this.position, by, 0);
  }

  crack(): void {
    this.bars--;
    this.#arena.announce(FX.CRACK, this.position, this.carrier?.objectIdx);
    if (this.bars <= 0) this.drop();
  }

  /** From a carrier, or from a slain thief. */
  drop(): void {
    // Both depend on who holds the egg, so they are taken before `#become` clears thief and
    // carrier.
    const [kind, by] = [this.thief ? FX.THIEF_DEATH : FX.DROP, (this.thief ?? this.carrier)?.objectIdx];
    this.#become(EGG.GROUND);
    this.bars = 0;
    // Must follow `#become`, which resets the lock to 0 and stops the clock.
    this.#lockedUntil = this.#arena.zones.now + LOCK_MS;
    this.#wait('ground', () => this.#beSnatched());
    this.#arena.announce(kind, this.position, by, 1);
  }

  passWard(): void {
    const isMended = this.bars < this.maxBars;
    this.bars = this.maxBars;
    // With `wards` at 0 this announces the ward of checkpoint 0 and then sends 1, the number
    // passed so far.
    this.#arena.announce(FX.WARD, LAYOUT.checkpoints[this.wards++].ward, 0, this.wards);
    if (isMended) this.#arena.announce(FX.RESTORE, this.position, this.carrier?.objectIdx);
  }

  deliver(): void {
    this.#become(EGG.DELIVERED);
    this.#arena.announce(FX.DELIVERED, LAYOUT.nest);
    this.#arena.finish();
  }

  /** The run is over. */
  settle(): void {
    if (this.state !== EGG.DELIVERED) this.#become(EGG.NONE);
  }

  tick(seconds: number): void {
    // Reaching the goal doesn't lose the egg; that happens when the clock's `thief` phase runs
    // out. Until then the thief can still be slain.
    if (this.thief && walk(this.thief, seconds)) this.thief.goal = null;
  }

  /** It stays where it was. */
  #become(state: number): void {
    // Must come before the holder is cleared, because `position` is the holder's as long as there
    // is one.
    this.#lying.copy(this.position);
    this.carrier = this.thief = null;
    this.state = state;
    this.#lockedUntil = 0;
    this.clock.stop();
  }

  #wait(name: PhaseName, next: () => void): void {
    this.clock.enter(name, next);
    // Read right after entering, when the time left is still the whole length.
    this.#windowMs = this.clock.msLeft;
  }

  #beSnatched(): void {
    const arena = this.#arena;
    this.#become(EGG.THIEF);
    const thief = arena.spawn(ESCORT_FOES.thief, this.position);
    // An egg lying 100 m along the route sends the thief towards the point at 60 m.
    const posTo = new THREE.Vector2().copy(pointAt(LAYOUT, project(LAYOUT, this.position).s - GETAWAY));
    this.thief = Object.assign(thief, { isHeld: true, goal: posTo });
    const { objectIdx, pace } = thief;
    arena.zones.tell(arena.zoneNo, mobMove, { objectIdx, serverDist: pace, posTo, moveMove: MOVE_MODE.WALK });
    this.#wait('thief', () => this.#beLost(thief));
    arena.announce(FX.THIEF_GRAB, this.position, objectIdx);
  }

  /** It comes back weaker, until nothing is left of it. */
  #beLost(thief: EventCreature): void {
    // With `maxBars` at 3 the egg comes back with 2 of 2. At 1 it drops to 0, the egg is gone and
    // the run finishes.
    this.bars = --this.maxBars;
    const isGone = this.maxBars === 0;
    this.#become(isGone ? EGG.NONE : EGG.RESTING);
    thief.remove();
    // Has to follow `#become`, which has just stored the thief's position here.
    this.#lying.copy(recoveryPoint(LAYOUT, this.wards));
    this.#arena.announce(FX.THIEF_ESCAPE, thief.position, 0, Number(isGone));
    if (isGone) this.#arena.finish();
    else this.#arena.announce(FX.EGG_RETURN, this.position);
  }
}
