/*
 * Builds the props of the route once, not yet placed, and puts each on its floor as the land
 * loads. `update` places them if it is time, then copies the run's state to the props, and only
 * then decides what is visible, as that depends on both `isPlaced` and `isHidden`. Route lines are
 * made later than the props, one for each segment, and are laid again when more chunks have come.
 * All objects hang under the floor's root, and `dispose` frees them.
 */
import { between, type Layout } from '#src/gamedata/escorts/eggRoute';
import type { GroundPoint } from '#src/maps/types';
import { BRIDGE, EGG, GUARD } from '#src/net/packets/game/escorts/dragonEgg';
import { distanceBetween } from '#src/util/distanceBetween';
import { hasBit } from '#src/util/hasBit';
import { isPaused } from '#src/util/isPaused';
import type { ArenaFloor } from '../../stage/ArenaFloor';
import { Lure, Switch } from '../props/errands';
import { GuardianMark } from '../props/marks';
import { type Prop, times } from '../props/Prop';
import { RouteLine } from '../props/RouteLine';
import { Altar, Barrier, Nest, Ward } from '../props/stations';
import { drawnObject, type Run, THEME } from './common';

const PLACE_RETRY_MS = 300;
/** So long at most, a chunk that is still loading holds everything up. */
const SETTLE_MS = 3000;
/** Metres. */
const DRAW_RADIUS = 150;
const ROUTE_SAMPLE = 2.5;
const NEST_RADIUS = 3;
const ABOVE_FLOOR = 0.05;
const WARDS = 3;

interface Spot extends GroundPoint {
  prop: Prop;
  isPlaced: boolean;
  /** By a rule of the run. */
  isHidden: boolean;
}

/** All that stands along the route, from the altar to the nest, and the route's own dots. */
export class Stations {
  readonly wards: Ward[];
  readonly switches: Switch[];
  readonly nest: Nest;
  readonly barrier: Barrier;
  readonly seal: Barrier;
  readonly guardMark = new GuardianMark();
  /** By segment; each comes when its floor has. */
  readonly routeLines: (RouteLine | undefined)[] = [];
  readonly #spots: Spot[] = [];
  readonly #lures: (Spot & { prop: Lure })[];
  readonly #floor: ArenaFloor;
  readonly #layout: Layout;
  #placeAt = 0;
  #waitUntil = Date.now() + SETTLE_MS;
  /**
   * No count of chunks equals -1, so the first check counts as new land even if none has arrived.
   */
  #chunksPlacedOn = -1;

  constructor(floor: ArenaFloor, layout: Layout, run: Run) {
    this.#floor = floor;
    this.#layout = layout;
    const { route, bridgeSegment, altar } = layout;
    // The middle of the bridge's segment. An index beyond the route falls back to the altar.
    const sealCentre = between(route[bridgeSegment] ?? altar, route[bridgeSegment + 1] ?? altar, 0.5);
    this.#add(new Altar(THEME), altar);
    this.wards = layout.checkpoints.map(({ ward }) => this.#add(new Ward(THEME), ward).prop);
    this.nest = this.#add(new Nest(NEST_RADIUS, THEME), layout.nest).prop;
    this.barrier = this.#add(new Barrier(layout.nestBarrierRadius, THEME), layout.nest).prop;
    this.seal = this.#add(new Barrier(layout.bridgeWidth / 2, THEME), sealCentre).prop;
    this.switches = layout.switches.map((point) => {
      const { prop } = this.#add(new Switch(THEME), point);
      // As an offset from the switch: a seal at (50, 20) and a switch at (40, 25) give (10, -5).
      prop.setTarget(sealCentre.x - point.x, sealCentre.y - point.y);
      return prop;
    });
    this.#lures = layout.lures.map((point, i) => {
      // Before it hangs anywhere: a fruit that went before the player came makes no burst.
      const lure = new Lure(THEME);
      lure.setCollected(hasBit(run.lureMask, i));
      return this.#add(lure, point);
    });
    floor.root.add(this.guardMark.rootObj);
  }

  update(run: Run, step: number, now: number): void {
    if (!isPaused(PLACE_RETRY_MS, this.#placeAt)) this.#place(now);
    this.#follow(run);
    this.#markGuardian(run, step);
    const player = MC?.position;
    for (const { prop, x, y, isPlaced, isHidden } of this.#spots) {
      // A square, not a circle: 140 m away on both axes is still near. Without a player all count
      // as near.
      const isNear = !player || Math.max(Math.abs(player.x - x), Math.abs(player.y - y)) < DRAW_RADIUS;
      // The seal is exempt from the distance, but not from the other two rules.
      prop.rootObj.visible = isPlaced && !isHidden && (isNear || prop === this.seal);
      if (prop.rootObj.visible) prop.update(step);
    }
    const { cum, length } = this.#layout;
    const covered = run.routeFraction() * length;
    for (let i = 0; i < this.routeLines.length; i++) {
      // With `cum` 0, 100, 250 and 150 m covered, segment 0 gets 1.5 and segment 1 gets 0.33, so
      // values are not kept within 0 and 1 here.
      this.routeLines[i]?.setProgress((covered - cum[i]) / (cum[i + 1] - cum[i]));
      this.routeLines[i]?.update(step);
    }
  }

  dispose(): void {
    for (const prop of [...this.#spots.map((spot) => spot.prop), ...this.routeLines, this.guardMark]) prop?.dispose();
  }

  #add<Kind extends Prop>(prop: Kind, { x, y }: GroundPoint): Spot & { prop: Kind } {
    const spot = { prop, x, y, isPlaced: false, isHidden: false };
    this.#spots.push(spot);
    this.#floor.root.add(prop.rootObj);
    return spot;
  }

  /** Anew whenever more land has come, or what stood on the lava for want of its floor would stay there. */
  #place(now: number): void {
    const floor = this.#floor;
    this.#placeAt = now + PLACE_RETRY_MS;
    const arrived = floor.countArrived();
    // The deadline moves along while nothing new has come, so the 3 s start at the last check
    // before the count changed.
    if (arrived === this.#chunksPlacedOn) this.#waitUntil = now + SETTLE_MS;
    if (arrived === this.#chunksPlacedOn || (!floor.isSettled() && now < this.#waitUntil)) return;
    this.#chunksPlacedOn = arrived;
    for (const spot of this.#spots) {
      const z = floor.under(spot);
      // Keeps the place it had, or stays hidden; the next try comes only when the count of chunks
      // changes.
      if (z === null) continue;
      floor.toLocal(spot, z, spot.prop.rootObj.position);
      spot.isPlaced = true;
    }
    for (let i = 0; i < this.#layout.route.length - 1; i++) this.#layLine(i);
  }

  #layLine(segment: number): void {
    const [from, to] = this.#layout.route.slice(segment);
    // 6 m give 3 steps and 4 samples; the 1 keeps `i / steps` defined when both points are the
    // same.
    const steps = Math.max(1, Math.ceil(distanceBetween(from, to) / ROUTE_SAMPLE));
    const samples = times(steps + 1, (i) => between(from, to, i / steps)).flatMap((point) => {
      const z = this.#floor.under(point);
      return z === null ? [] : [this.#floor.toLocal(point, z + ABOVE_FLOOR)];
    });
    // One sample without a floor is enough to leave here, so a line is never drawn with a gap, and
    // an older one stays.
    if (samples.length <= steps) return;
    this.routeLines[segment]?.dispose();
    this.routeLines[segment] = new RouteLine(samples, THEME);
    this.#floor.root.add(this.routeLines[segment].rootObj);
  }

  #follow(run: Run): void {
    const { checkpointsDone, eggState, bridgeState } = run;
    for (const [i, ward] of this.wards.entries()) {
      const state = checkpointsDone > i ? 'active' : 'dormant';
      if (ward.state !== state) ward.setState(state);
      // `recoveryIndex` counts the wards from 1, so 0 matches none.
      ward.setRecoveryPoint(run.recoveryIndex === i + 1 && eggState !== EGG.DELIVERED);
    }
    this.barrier.setOpen(checkpointsDone >= WARDS);
    this.nest.setWaiting(checkpointsDone >= WARDS && eggState === EGG.CARRIED);
    const isSealOpen = bridgeState === BRIDGE.BUILT;
    // While the bridge is being built, the amount falls as it grows: progress 0.25 gives 0.75.
    this.seal.setAmount(isSealOpen ? 0 : bridgeState === BRIDGE.BUILDING ? 1 - run.bridgeProgress : 1);
    for (const [i, lever] of this.switches.entries()) {
      const isLit = isSealOpen || hasBit(run.switchMask, i);
      if (lever.active !== isLit) lever.setActive(isLit);
    }
    for (const [i, spot] of this.#lures.entries()) {
      // First, as the next line reads `collected` from the prop.
      spot.prop.setCollected(hasBit(run.lureMask, i));
      spot.isHidden = spot.prop.collected || run.guardState !== GUARD.BLOCKING;
    }
  }

  #markGuardian({ guardState, guardianIdx }: Run, step: number): void {
    const stands = guardState === GUARD.BLOCKING || guardState === GUARD.DISTRACTED;
    const guardian = stands ? drawnObject(guardianIdx) : null;
    const mark = this.guardMark;
    mark.rootObj.visible = guardian !== null;
    if (!guardian) return;
    // Set in each frame, since the guardian can move; the spots only get a place when land
    // arrives.
    this.#floor.toLocal(guardian.position, guardian.position.z + ABOVE_FLOOR, mark.rootObj.position);
    mark.setDistracted(guardState === GUARD.DISTRACTED);
    mark.update(step);
  }
}
