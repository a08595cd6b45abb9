/*
 * Runs the two obstacles on an escort's route and keeps the state that clients are told about
 * them. Players' requests claim switches and gather lures, while tick drops holders who have
 * strayed and moves the seal one step at a time. A full set of lures opens the nest gate by way of
 * the guardian, which must have been woken first. Changes go out through the arena, whose
 * announcements carry the state as well as an effect, so fields have to be set before the arena is
 * called.
 */
import type { EventCreature } from '#host/servers/zone/beings/EventCreature';
import { stopFight } from '#host/servers/zone/rules/combat/fighting';
import { isPresent } from '#host/servers/zone/rules/presence';
import type { Player } from '#host/servers/zone/types';
import { ESCORT_FOES } from '#sampleworld/tables/zones/escortRoute';
import type { GroundPoint } from '#src/maps/types';
import * as packets from '#src/net/packets/game/escorts/dragonEgg';
import { LAYOUT } from './terms';
import type { Arena } from './types';

const { BRIDGE, GUARD, EGG_FX: FX, EGG_REFUSED: REFUSED } = packets;

/** The seal sinks, and rises again, in so many steps, each of which is told. */
const SEAL = { steps: 10, stepMs: 300 };
/**
 * One bit for each lure, all set: three lures would give 2 ** 3 - 1 = 7.
 */
const ALL_LURES = 2 ** LAYOUT.lures.length - 1;

/**
 * An index outside the layout yields an undefined point and so counts as out of reach, which
 * spares the callers a check of their own.
 */
const isWithin = (player: Player, point: GroundPoint | undefined, reach: number) =>
  point !== undefined && player.position.distanceTo(point) <= reach;

/** What bars the egg's way: the seal with its switches, and the guardian with its fruit. */
export class Gates {
  guardState: number = GUARD.NONE;
  guardian: EventCreature | null = null;
  lureMask = 0;
  /** By switch. */
  readonly holders: (Player | null)[] = LAYOUT.switches.map(() => null);
  readonly #arena: Arena;
  #sunk = 0;
  /**
   * Zone time before which tick does nothing, so steps are at least 300 ms apart however often it
   * is called.
   */
  #stepAt = 0;

  constructor(arena: Arena) {
    this.#arena = arena;
  }

  get bridgeState(): number {
    // No steps is BROKEN, 1 to 9 is BUILDING and 10 is BUILT.
    return this.#sunk === SEAL.steps ? BRIDGE.BUILT : this.#sunk ? BRIDGE.BUILDING : BRIDGE.BROKEN;
  }

  /** A small party has no hands for both. */
  get switchesRequired(): number {
    // One or two players present need one switch, three need two if the layout has as many, and it
    // never falls below one.
    return Math.max(1, Math.min(this.holders.length, this.#arena.present.length - 1));
  }

  /** Their part of the state's push. */
  get told() {
    const { bridgeState, switchesRequired, guardState, lureMask } = this;
    // Bit i stands for switch i, so holders at 0 and 2 give 1 | 4 = 5.
    const switchMask = this.holders.reduce((mask, holder, i) => (holder ? mask | (1 << i) : mask), 0);
    return {
      bridgeState,
      bridgeProgress: this.#sunk / SEAL.steps,
      switchMask,
      switchesRequired,
      guardState,
      guardianIdx: this.guardian?.objectIdx,
      lureMask,
      luresRequired: LAYOUT.lures.length,
    };
  }

  /** For as long as the player stays by it. Answers the reason of a refusal. */
  holdSwitch(player: Player, index: number): number | undefined {
    if (!isWithin(player, LAYOUT.switches[index], LAYOUT.switchReach)) return REFUSED.TOO_FAR;
    // A switch that is held refuses its own holder too. Release happens only in tick.
    if (this.holders[index] || this.bridgeState === BRIDGE.BUILT) return REFUSED.TAKEN;
    this.holders[index] = player;
    this.#arena.announce(FX.SWITCH_ON, LAYOUT.switches[index], player.objectIdx);
  }

  gatherLure(player: Player, index: number): number | undefined {
    if (!isWithin(player, LAYOUT.lures[index], LAYOUT.lureReach)) return REFUSED.TOO_FAR;
    // Lures count only while the guardian blocks the way, and each index only once.
    if (this.guardState !== GUARD.BLOCKING || this.lureMask & (1 << index)) return REFUSED.TAKEN;
    this.lureMask |= 1 << index;
    this.#arena.announce(FX.LURE, LAYOUT.lures[index], player.objectIdx);
    if (this.lureMask === ALL_LURES) this.openNestGate(GUARD.DISTRACTED);
  }

  wakeGuardian(): void {
    this.guardState = GUARD.BLOCKING;
    this.guardian = this.#arena.spawn(ESCORT_FOES.guardian, LAYOUT.guardianHome);
    this.#arena.tellAll();
  }

  openNestGate(state: typeof GUARD.DISTRACTED | typeof GUARD.DEFEATED): void {
    const { guardian } = this;
    // Without a woken guardian nothing changes, not even guardState.
    if (!guardian) return;
    const { zones, zoneNo } = this.#arena;
    this.guardState = state;
    if (state === GUARD.DISTRACTED) {
      stopFight(guardian);
      guardian.isHeld = true;
      zones.tell(zoneNo, packets.eggStop, guardian);
    }
    this.#arena.announce(state === GUARD.DEFEATED ? FX.GUARD_DOWN : FX.GUARD_DISTRACTED, guardian.position);
  }

  tick(): void {
    const arena = this.#arena;
    // Once built, the seal stays so: holders are no longer examined and may walk off.
    if (this.bridgeState === BRIDGE.BUILT || arena.zones.now < this.#stepAt) return;
    this.#stepAt = arena.zones.now + SEAL.stepMs;
    for (const [i, holder] of this.holders.entries()) {
      const at = LAYOUT.switches[i];
      if (!holder || (isPresent(holder, arena.zoneNo) && isWithin(holder, at, LAYOUT.switchReach))) continue;
      this.holders[i] = null;
      arena.announce(FX.SWITCH_OFF, at);
    }
    // Counted after the strays are dropped, so a switch let go in this pass no longer helps.
    const isHeld = this.holders.filter(Boolean).length >= this.switchesRequired;
    if (!isHeld && !this.#sunk) return;
    // Stays within 0 and 10, because a built seal returned above and an untouched one without
    // enough holders returned just now.
    this.#sunk += isHeld ? 1 : -1;
    const nearEnd = LAYOUT.route[LAYOUT.bridgeSegment];
    if (this.#sunk === SEAL.steps) arena.announce(FX.BRIDGE_BUILT, nearEnd);
    else if (isHeld && this.#sunk === 1) arena.announce(FX.BRIDGE_START, nearEnd);
    else arena.tellAll();
  }
}
