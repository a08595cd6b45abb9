/*
 * Keeps the client's picture of an egg escort as the server last pushed it, and answers questions
 * about time, movement and wording from it. A push turns durations into end times, notes the old
 * egg state and role, and passes the remaining fields to the base model, which calls back to
 * announce the differences before the general change. The layout comes separately and belongs to
 * one run: a push of another run drops it, and it is reported as needed until it is set again.
 * Route geometry and the objective's wording are worked out in their own modules from this state.
 * The single instance is a global, created on import.
 */
import type { GroundPoint } from '../../maps/types';
import * as wire from '../../net/packets/game/escorts/dragonEgg';
import { hasBit } from '../../util/hasBit';
import { msUntil } from '../../util/msUntil';
import { EventModel, type EventPhase, type PhaseEvents, type Told, unixSeconds } from '../events/EventModel';
import * as route from './eggRoute';
import { escortObjective } from './escortObjective';
import { DENIALS, REFUSALS, WARD_NAMES } from './escortTexts';

const { EGG, ESCORT_PHASE: PHASE, MAX_BARS } = wire;

export type EscortState = EventPhase & Partial<Told<typeof wire.eggState>>;
export type EscortFx = Told<typeof wire.eggFx>;
export type EscortResult = Told<typeof wire.eggResult>;

/** For what the server leaves at 0, or hasn't told yet. */
const USUAL = { groundMs: 15_000, thiefMs: 45_000, team: 4, halfWidth: 14 };
const SWITCHES = 2;
const MASK_BITS = 32;
const NO_RUN = { registered: false, role: 0, carrierIdx: 0, eggState: EGG.NONE };

/**
 * Bits from `among` upwards are ignored: 0b1101 among 3 gives 2. The cap bounds the array however
 * large a count is told.
 */
const countBits = (mask: number, among: number) =>
  Array.from({ length: Math.min(MASK_BITS, among) }).filter((_, index) => hasBit(mask, index)).length;

/**
 * The run of the player's own party, which carries an egg past three wards to its nest; else only the terms of the next.
 * It also tells of `egg_changed` and `role_changed` (new, previous), of its `layout`, each `fx` and the `result`.
 */
class _DragonEgg extends EventModel<
  EscortState,
  PhaseEvents & {
    egg_changed: [state: number, previous: number];
    role_changed: [role: number, previous: number];
    layout: [];
    fx: [EscortFx];
    result: [EscortResult];
  }
> {
  readonly PHASE = PHASE;
  readonly EGG = EGG;
  readonly BRIDGE = wire.BRIDGE;
  readonly GUARD = wire.GUARD;
  readonly FX = wire.EGG_FX;
  readonly ACT = wire.EGG_ACT;
  readonly ARENA_MAP = wire.ESCORT_MAP;
  readonly MAX_BARS = MAX_BARS;

  active = false;
  eventId = 0;
  /** Escorts on the run. */
  total = 0;
  minPlayers = 0;
  maxPlayers = 0;
  registered = false;
  role = 0;

  arenaMap: number = wire.ESCORT_MAP;
  checkpointsDone = 0;
  bridgeState = 0;
  bridgeProgress = 0;
  switchMask = 0;
  switchesRequired = SWITCHES;
  guardState = 0;
  guardianIdx = 0;
  lureMask = 0;
  luresRequired = 3;

  eggState = 0;
  /** Each blow costs one, and each thief that gets away one of the most. */
  bars = MAX_BARS;
  maxBars = MAX_BARS;
  carrierIdx = 0;
  carrierName = '';
  eggPos: GroundPoint | null = null;
  thiefIdx = 0;
  recoveryIndex = 0;
  /** The furthest that it has been carried along the route. */
  bestS = 0;
  groundTotalMs = USUAL.groundMs;
  thiefTotalMs = USUAL.thiefMs;

  open = false;
  winTokens = 0;
  layout: route.Layout | null = null;
  lastResult: EscortResult | null = null;

  /** By the browser's clock: the server tells durations. */
  #ends = { lock: 0, ground: 0, thief: 0, cooldown: 0 };
  /**
   * Taken before a push overwrites the fields, since beforeChanged can't see the old values any
   * more.
   */
  #before = { eggState: 0, role: 0 };

  override updateState(state: EscortState): void {
    // The four durations are split off here, so they don't land on the model as fields that would
    // be stale a moment later.
    const { lockLeftMs = 0, groundLeftMs = 0, thiefLeftMs = 0, cooldownLeft = 0, ...fields } = state;
    const now = Date.now();
    // This one is told in seconds, the others in milliseconds: 2 ends 2000 ms from now. A 0 stays
    // 0.
    const cooldown = cooldownLeft && now + 1000 * cooldownLeft;
    this.#ends = { lock: now + lockLeftMs, ground: now + groundLeftMs, thief: now + thiefLeftMs, cooldown };
    this.#before = { eggState: this.eggState, role: this.role };
    // A state without an event id, as in a reset, drops the layout too.
    if (this.layout?.eventId !== state.eventId) this.layout = null;
    // The order matters: NO_RUN comes last, so that it overrides whatever an inactive push still
    // tells of role and egg. A total of 0 counts as untold and gets the usual one, and only an
    // explicit false closes the escort.
    super.updateState({
      ...fields,
      groundTotalMs: state.groundTotalMs || USUAL.groundMs,
      thiefTotalMs: state.thiefTotalMs || USUAL.thiefMs,
      carrierName: state.carrierName ?? '',
      open: state.open !== false,
      ...(!state.active && NO_RUN),
    });
  }

  setLayout(layout: route.ToldLayout): void {
    this.layout = route.measure(layout);
    this.emit('layout');
    this.emit('changed');
  }

  setResult(result: EscortResult): void {
    this.lastResult = result;
    this.emit('result', result);
  }

  /** Another character may come next; one that is on a run is told so again. */
  reset(): void {
    // No push touches the last result, so it has to be cleared by hand.
    this.lastResult = null;
    this.updateState({ active: false, open: false, phase: PHASE.IDLE, phaseEndsAt: 0, serverNow: unixSeconds() });
  }

  needsLayout(): boolean {
    // Also true while there is no layout at all, as undefined differs from the id.
    return this.active && this.layout?.eventId !== this.eventId;
  }

  isActive(): boolean {
    return this.active;
  }

  isEscort(): boolean {
    return this.active && this.registered;
  }

  isCarrier(): boolean {
    // The role alone doesn't do: it counts only on an active run that the player is registered
    // for.
    return this.isEscort() && this.role === wire.CARRIER_ROLE;
  }

  isRoundLive(): boolean {
    return this.active && this.phase === PHASE.ROUND;
  }

  /** Only a party of one, which would else have no hand for a switch. */
  canPutDown(): boolean {
    return this.isCarrier() && this.isRoundLive() && this.total <= 1;
  }

  onArena(): boolean {
    return GZM.map?.mapIdx === this.arenaMap;
  }

  cooldownMsLeft(): number {
    return msUntil(this.#ends.cooldown);
  }

  lockMsLeft(): number {
    // The end time is set by each push, even where no lock was told, so the egg's state decides
    // whether it means anything.
    return this.eggState === EGG.GROUND ? msUntil(this.#ends.lock) : 0;
  }

  groundMsLeft(): number {
    return this.eggState === EGG.GROUND ? msUntil(this.#ends.ground) : 0;
  }

  thiefMsLeft(): number {
    return this.eggState === EGG.THIEF ? msUntil(this.#ends.thief) : 0;
  }

  /** On the ground, or with a thief. */
  isLoose(): boolean {
    return this.eggState === EGG.GROUND || this.eggState === EGG.THIEF;
  }

  crackStage(): number {
    // A loose egg shows the full damage whatever its bars; otherwise the stage is the number of
    // bars lost.
    return this.isLoose() ? MAX_BARS : Math.max(0, MAX_BARS - this.bars);
  }

  project(x: number, y: number, limit?: number): route.Projection | null {
    return this.layout && route.project(this.layout, { x, y }, limit);
  }

  pointAt(distance: number): GroundPoint | null {
    return this.layout && route.pointAt(this.layout, distance);
  }

  halfWidth(segment: number): number {
    return this.layout ? route.halfWidth(this.layout, segment) : USUAL.halfWidth;
  }

  progressLimit(): number {
    // Without a layout nothing is known to hold the egg back, so there is no limit.
    return this.layout ? route.progressLimit(this.layout, this) : Number.POSITIVE_INFINITY;
  }

  clampCarrierMove(x: number, y: number): route.AllowedMove {
    // Anybody but the carrier walks freely, and so does the carrier until the layout has come.
    if (!this.layout || !this.isCarrier()) return { x, y, clamped: false, gate: null };
    return route.clampMove(this.layout, this, { x, y });
  }

  /** Between pushes it follows the carrier. */
  routeFraction(): number {
    // An empty route ends here as well, which keeps the division below from dividing by zero.
    if (!this.layout?.length) return 0;
    if (this.eggState === EGG.DELIVERED) return 1;
    const isInSight = this.eggState === EGG.CARRIED && this.onArena();
    // The carrier can be looked up only on the arena's map; elsewhere, or if the object isn't
    // found, bestS alone decides.
    const carrier = isInSight ? GZM.findByServerObjectIdx(this.carrierIdx)?.position : null;
    const walked = carrier ? route.project(this.layout, carrier, this.progressLimit()).s : 0;
    // Walking back doesn't lower the figure: with bestS 60, a carrier at 40 and a length of 120 it
    // stays 0.5.
    return Math.min(1, Math.max(walked, this.bestS) / this.layout.length);
  }

  objective(): string {
    return escortObjective(this);
  }

  switchTally(): string {
    // Only the bits of the two switches are counted, whatever number is required: 0b110 gives 1.
    return `${countBits(this.switchMask, SWITCHES)}/${this.switchesRequired}`;
  }

  lureTally(): string {
    return `${countBits(this.lureMask, this.luresRequired)}/${this.luresRequired}`;
  }

  wardName(ward: number): string {
    // Wards count from 1, so 0 finds no name and becomes the altar.
    return WARD_NAMES[ward - 1] ?? 'the altar';
  }

  formatWait(seconds: number): string {
    // Rounded up twice, so that the wait is never understated: 59.2 becomes 60 and then 1 min, and
    // 61 becomes 2 min.
    const whole = Math.max(0, Math.ceil(seconds));
    return whole >= 60 ? `${Math.ceil(whole / 60)} min` : `${whole}s`;
  }

  denyText(reason: number, denial: Partial<Told<typeof wire.eggDenied>> = {}): string {
    // An empty name or a 0 falls through to the next source, so a minimum that was never told ends
    // at 4.
    const words: Record<string, string | number> = {
      who: denial.who || 'A party member',
      time: this.formatWait(denial.secondsLeft ?? 0),
      min: denial.teamMin || this.minPlayers || USUAL.team,
      max: denial.teamMax || this.maxPlayers || USUAL.team,
    };
    // The replacer is a function because a string would have patterns such as `$&` in a player's
    // name expanded. The single pass also leaves braces in a name alone. A placeholder in a text
    // must be one of the keys above.
    return DENIALS[reason]?.replace(/\{(\w+)\}/g, (_, key) => `${words[key]}`) ?? 'The escort cannot start right now.';
  }

  refuseText(reason: number): string {
    return REFUSALS[reason] ?? 'That did not work.';
  }

  /**
   * Called once the new fields are in place, so listeners read the new state and get the old value
   * as an argument. The egg is told before the role.
   */
  protected override beforeChanged(): void {
    const { eggState, role } = this.#before;
    if (this.eggState !== eggState) this.emit('egg_changed', this.eggState, eggState);
    if (this.role !== role) this.emit('role_changed', this.role, role);
  }
}

declare global {
  var DragonEgg: _DragonEgg;
}
globalThis.DragonEgg = new _DragonEgg();
