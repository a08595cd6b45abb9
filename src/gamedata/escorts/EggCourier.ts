/*
 * Keeps the client's picture of the egg delivery: the player's own run as last told, and the eggs
 * carried or lying on the current map. The apply methods copy a pushed record into the fields and
 * then emit, while the question and text methods only read those fields. State and leg steer most
 * answers: the leg indexes COURIER_ROAD for texts and gates, and trackingTarget combines both with
 * the live map into one marker. Importing the module puts the shared model on globalThis.
 */
import { DRAGON_EGG_MASTER_NPC } from '../../constants/npcTypes';
import type { GroundPoint } from '../../maps/types';
import type * as packets from '../../net/packets/game/escorts/eggCourier';
import { ACT, DENY, FX, MAX_CRACKS, REFUSAL, STATE } from '../../net/packets/game/escorts/eggCourier';
import { distanceBetween } from '../../util/distanceBetween';
import { EventEmitter } from '../../util/EventEmitter';
import type { Told } from '../events/EventModel';
import type { QuestTarget } from '../quests/guide/types';
import { COURIER_ROAD, MASTER_LEG, MID_MAP, NEST_LEG, NEST_MAP, ROUTE_MAPS, START_MAP } from './COURIER_ROAD';

/**
 * The LEVEL text serves only while no minimum level is known; denyText otherwise names the level
 * itself.
 */
const DENY_TEXTS: Readonly<Record<number, string>> = {
  [DENY.CLOSED]: 'The Dragon Egg Master has no eggs to send right now.',
  [DENY.NO_UNION]:
    'Only a member of a union house may carry for the union. Speak to a house elder in Divid Uzodu first.',
  [DENY.RUNNING]: 'You are already carrying an egg for the Dragon Egg Master.',
  [DENY.DEAD]: 'Not while you are dead.',
  [DENY.RIDING]: 'The egg travels on foot. Get off your mount, cart or Vozaza Dave first.',
  [DENY.TOO_FAR]: 'Stand with the Dragon Egg Master to take an egg.',
  [DENY.BUSY]: 'You are signed up for another event -- finish that first.',
  [DENY.LEVEL]: 'You are not experienced enough for this delivery yet.',
};

const REFUSAL_TEXTS: Readonly<Record<number, string>> = {
  [REFUSAL.NO_RUN]: 'You are not carrying for the Dragon Egg Master.',
  [REFUSAL.TOO_FAR]: 'Get closer to the egg first.',
  [REFUSAL.SETTLING]: 'The shell is still settling -- wait a moment.',
  [REFUSAL.OTHER_MAP]: 'Your egg is not on this map.',
  [REFUSAL.DEAD]: 'Not while you are dead.',
  [REFUSAL.IN_HANDS]: 'The egg is already in your hands.',
  [REFUSAL.HANDS_FULL]: 'Both hands are on the egg. Set it down if you want to fight.',
  [REFUSAL.IN_NEST]: 'The egg is already safe in the nest.',
  [REFUSAL.NOT_IN_NEST]: 'The egg is not in the nest yet.',
  [REFUSAL.NOT_AT_MASTER]: 'Walk up to the Dragon Egg Master to claim your pay.',
};

/** The player's Dragon Egg Delivery, and every courier's egg on this map. It emits `changed`, and `offer` with its record. */
export class _EggCourier extends EventEmitter<{ changed: []; offer: [Told<typeof packets.courierOffer>] }> {
  readonly STATE = STATE;
  readonly FX = FX;
  readonly ACT = ACT;
  readonly ROUTE_MAPS = ROUTE_MAPS;
  readonly START_MAP = START_MAP;
  readonly MID_MAP = MID_MAP;
  readonly NEST_MAP = NEST_MAP;
  readonly MASTER_NPC = DRAGON_EGG_MASTER_NPC;
  readonly MAX_CRACKS = MAX_CRACKS;

  state: number = STATE.NONE;
  cracks = 0;
  maxCracks = MAX_CRACKS;
  leg = 0;
  /** Not while the shell settles. */
  canLift = false;
  eggMap = 0;
  eggPos: GroundPoint | null = null;
  waypoint: GroundPoint | null = null;
  nestMap = NEST_MAP;
  nest: GroundPoint | null = null;
  rewardTokens = 0;
  offerDeny = 0;
  offerMinLevel = 0;
  /** By the carrier's object index. */
  readonly carried = new Map<number, { cracks: number }>();
  /** By the owner's character id. */
  readonly ground = new Map<number, { cracks: number; pos: GroundPoint }>();
  /**
   * One object is reused for each gate found, so a caller that wants to keep the point must copy
   * it, as trackingTarget does with x and y.
   */
  readonly #gate = { x: 0, y: 0 };

  applyState(run: Told<typeof packets.courierState>): void {
    // Fields are copied by name, so the record's names must match the model's. The last argument
    // wins over the record: a maxCracks of 0 becomes MAX_CRACKS.
    Object.assign(this, run, { maxCracks: run.maxCracks || MAX_CRACKS });
    this.emit('changed');
  }

  applyOffer(offer: Told<typeof packets.courierOffer>): void {
    // The fields are set before the event goes out, so that a listener calling denyText already
    // gets the new minimum level.
    this.offerDeny = offer.deny;
    this.rewardTokens = offer.rewardTokens;
    this.offerMinLevel = offer.minLevel;
    this.emit('offer', offer);
  }

  /**
   * The record is a full snapshot, unlike those of applyCarry and applyGround, which change a
   * single entry. Without the clearing, eggs that are no longer listed would stay on the map.
   */
  applyPeers({ carried, ground }: Told<typeof packets.courierPeers>): void {
    this.carried.clear();
    this.ground.clear();
    for (const { objectIdx, cracks } of carried) this.carried.set(objectIdx, { cracks });
    for (const { ownerId, cracks, pos } of ground) this.ground.set(ownerId, { cracks, pos });
    this.emit('changed');
  }

  applyCarry({ objectIdx, carrying, cracks }: Told<typeof packets.courierCarry>): void {
    if (carrying) this.carried.set(objectIdx, { cracks });
    else this.carried.delete(objectIdx);
    this.emit('changed');
  }

  applyGround({ ownerId, present, cracks, pos }: Told<typeof packets.courierGround>): void {
    if (present) this.ground.set(ownerId, { cracks, pos });
    else this.ground.delete(ownerId);
    this.emit('changed');
  }

  /** The run goes on: walking the egg through gates is the delivery. */
  clearMapState(): void {
    // Only the two peer maps are emptied. State, leg and the player's own egg survive a map
    // change.
    this.applyPeers({ carried: [], ground: [] });
  }

  reset(): void {
    this.state = STATE.NONE;
    this.cracks = this.leg = this.eggMap = 0;
    this.canLift = false;
    this.eggPos = this.waypoint = null;
    // This comes last because it emits `changed`, and listeners must find the run already cleared
    // by then.
    this.clearMapState();
  }

  isRunning(): boolean {
    return this.state !== STATE.NONE;
  }

  isCarrying(): boolean {
    return this.state === STATE.CARRIED;
  }

  isDropped(): boolean {
    return this.state === STATE.GROUND;
  }

  isReturning(): boolean {
    return this.state === STATE.RETURN;
  }

  /** Of the shell's `maxCracks` pieces. */
  soundPieces(): number {
    return Math.max(0, this.maxCracks - this.cracks);
  }

  /** -1 for somebody without an egg. */
  carryCracks(objectIdx: number): number {
    // An unbroken egg has 0 cracks, so `??` is needed here: `||` would report its carrier as
    // having no egg.
    return this.carried.get(objectIdx)?.cracks ?? -1;
  }

  isRouteMap(map: number): boolean {
    return ROUTE_MAPS.includes(map);
  }

  questName(): string {
    return 'Dragon Egg Delivery';
  }

  legText(): string {
    // A leg beyond the road's table borrows the text of the first one.
    return (COURIER_ROAD[this.leg] ?? COURIER_ROAD[0]).text;
  }

  objectiveText(): string {
    if (!this.isDropped()) return this.isRunning() ? this.legText() : '';
    return `Your egg is on the ground -- ${this.canLift ? 'pick it back up' : 'the shell is still settling'}`;
  }

  denyText(code: number): string | null {
    if (!code) return null;
    // With offerMinLevel 30, the LEVEL code reads "This delivery is for level 30 and above."; with
    // 0 it falls through to the table.
    if (code === DENY.LEVEL && this.offerMinLevel) return `This delivery is for level ${this.offerMinLevel} and above.`;
    return DENY_TEXTS[code] ?? 'The Dragon Egg Master cannot send you out right now.';
  }

  refuseText(reason: number): string {
    return REFUSAL_TEXTS[reason] ?? 'That did not work.';
  }

  /** The nearest gate of the leg where it stands now, or else the server's goal. The next call overwrites the point. */
  liveWaypoint(): GroundPoint | null {
    if (!this.isRunning()) return null;
    const gateId = COURIER_ROAD[this.leg]?.gateId;
    // A leg without a gate, or a moment without a loaded map, leaves only the point that the
    // server named.
    if (!gateId || !GZM.map) return this.waypoint;
    let least = Number.POSITIVE_INFINITY;
    for (const gate of GZM.map.warpPoints) {
      // Without a player each distance is 0. The first matching gate then wins, because a later 0
      // is not less than it.
      const distance = MC ? distanceBetween(gate, MC.position) : 0;
      if (gate.warpId !== gateId || distance >= least) continue;
      least = distance;
      this.#gate.x = gate.x;
      this.#gate.y = gate.y;
    }
    // `least` stays infinite when no gate of this leg was found, and #gate would then hold a stale
    // point from an earlier call.
    return Number.isFinite(least) ? this.#gate : this.waypoint;
  }

  /** An egg on the ground comes before the road. */
  trackingTarget(): QuestTarget | null {
    const zoneNo = GZM.map?.mapIdx ?? 0;
    // A null place makes the whole target null, so callers need not check for one first.
    const target = (place: GroundPoint | null, kind: QuestTarget['kind'], label: string, ready: boolean) =>
      place && { kind, label, x: place.x, y: place.y, zoneNo, sameZone: true, ready, live: false };
    // The return is unconditional while the egg lies on the ground: with the egg on map 25 and the
    // player on map 2 there is no marker at all, rather than one that leads onward without the
    // egg.
    if (this.isDropped())
      return target(this.eggMap === zoneNo ? this.eggPos : null, 'egg', 'Your dragon egg', this.canLift);
    // Without a run this is null, and so is the target, whatever leg is left in the field.
    const goal = this.liveWaypoint();
    if (this.leg === MASTER_LEG) return target(goal, 'npc', 'The Dragon Egg Master', true);
    if (this.leg === NEST_LEG) return target(goal, 'nest', 'The dragon nest', true);
    return target(goal, 'gate', `Gate to ${COURIER_ROAD[this.leg]?.nextStop ?? 'the next map'}`, false);
  }
}

declare global {
  var EggCourier: _EggCourier;
}
globalThis.EggCourier = new _EggCourier();
