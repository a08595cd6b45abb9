import * as THREE from 'three';
import { EPSILON } from '../../constants/units';
import { distanceBetween } from '../../util/distanceBetween';
import type { ActorObject } from '../ActorObject';
import { _flyHeight, _isFlying, _land, STEP_HEIGHT } from './flight';
import { MoCommand } from './MoCommand';

const METRES_PER_CM = 0.01;
const ORIGIN = new THREE.Vector2();

const step = new THREE.Vector2();
const turned = new THREE.Vector2();

/**
 * Walking to a point. It tells of its `finish`, or that it was `blocked`.
 *
 * The player's own walk slides along walls, stops at ledges, waits for ground that is still on its way, and tells the
 * server where it ended. Everybody else goes where the server said, and only follows the ground's height.
 */
export class MoveToPosCmd extends MoCommand {
  /** Also the longest single step, so that none jumps a wall or a ditch. */
  static readonly STEP_HEIGHT = STEP_HEIGHT;
  /** Metres for which the player's way is decided at once: so a wall turns it alike, however long the frames are. */
  static readonly STRIDE = 0.25;
  /** How many times as fast a walk goes at most that has fallen behind the clock, and so behind the server. */
  static readonly CATCH_UP = 2.5;
  /** The turns that are tried at a wall, in radians. */
  static readonly SLIDE_ANGLES = [0.5, -0.5, 1, -1] as const;
  /** Seconds of sliding without getting nearer, and of waiting for ground. */
  static readonly SLIDE_PATIENCE = 1.5;
  static readonly CHUNK_WAIT_PATIENCE = 3;
  static readonly MIN_MOVE_SPEED = 1;

  readonly targetPos: THREE.Vector2;
  blocked = false;
  /** The present stride met a wall. */
  _didSlide = false;
  /** What is left of it. */
  readonly #stride = new THREE.Vector2();
  /** The nearest that sliding has come, and for how long it has come no nearer. */
  _bestDistSq = Number.POSITIVE_INFINITY;
  _noProgressTime = 0;
  _chunkWaitTime = 0;

  constructor(object: ActorObject, { x, y }: THREE.Vector2Like) {
    super(object);
    this.targetPos = new THREE.Vector2(x, y);
  }

  override enter(): void {
    const actor = this.object;
    this._face(this.targetPos.x - actor.position.x, this.targetPos.y - actor.position.y);
    actor.pawn?.playRunMotion();
    actor._flyLanding = false;
  }

  override leave(): void {
    const actor = this.object;
    actor._walkedUntil = actor.nextCmd instanceof MoveToPosCmd ? this.#lagSince() : 0;
    if (actor.nextCmd) return;
    if (!_land(actor)) actor.pawn?.playIdleMotion();
    // A chase that has caught up, as before every swing, is no halt: the server would end the fight.
    if (actor === MC && (actor.activeCmd === this || this.blocked))
      netGame?.stopChar(actor.position.x, actor.position.y);
  }

  update(delta: number): number {
    if (this.wantInterrupt) return this._giveWay(delta);
    // The ground may have arrived since the last frame, and steps are measured from it.
    this.object._tryDropFromSky();
    const speed = Math.max(this.object.moveSpeed || 0, MoveToPosCmd.MIN_MOVE_SPEED) * METRES_PER_CM;
    let left = this.#timeToWalk(delta);
    while (left > EPSILON && !this.isComplete) {
      const time = Math.min(left, STEP_HEIGHT / speed);
      left -= time - this._step(time);
    }
    return this.isComplete ? Math.min(left, delta) : 0;
  }

  /** The game takes short steps in long frames, but the server's figure goes on. */
  #timeToWalk(delta: number): number {
    const actor = this.object;
    const now = performance.now() / 1000;
    actor._walkedUntil ||= now - delta;
    const time = THREE.MathUtils.clamp(now - actor._walkedUntil, delta, delta * MoveToPosCmd.CATCH_UP);
    actor._walkedUntil += time;
    return time;
  }

  /** Since when the next walk has time to make up for: the server's figure has at most reached this one's goal. */
  #lagSince(): number {
    const { position, moveSpeed, _walkedUntil } = this.object;
    const seconds = distanceBetween(this.targetPos, position) / (moveSpeed * METRES_PER_CM);
    return Math.max(_walkedUntil, performance.now() / 1000 - seconds);
  }

  /** Returns the time that it didn't need. */
  _step(delta: number): number {
    const actor = this.object;
    const { position } = actor;
    const travel = actor.moveSpeed * METRES_PER_CM * delta;
    step.set(this.targetPos.x - position.x, this.targetPos.y - position.y);
    // Arrival goes by the way that is left, however short a step is; who can't move at all gets no nearer either.
    if (step.lengthSq() <= EPSILON || !(travel > 0)) return this._arrive(delta);
    if (actor.useMoveCollision && !this.#takeStride(step)) return this.#block(delta);
    const length = Math.min(step.length(), travel);
    step.setLength(length);
    this._face(step.x, step.y);

    const x = position.x + step.x;
    const y = position.y + step.y;
    const z = this.#heightAt(x, y, length);
    if (z !== undefined) actor.setPosition(x, y, z);
    else if (actor.useMoveCollision) return this.#waitForGround(x, y, delta);
    else this.#stepBlindly(x, y);
    this._chunkWaitTime = 0;
    this.#stride.sub(step);

    const distSq = (this.targetPos.x - x) ** 2 + (this.targetPos.y - y) ** 2;
    const unspent = delta * (1 - length / travel);
    return distSq <= EPSILON ? this._arrive(unspent) : unspent;
  }

  /** Makes of the way to the goal what is left of the stride, or a new one, and answers whether there is any. */
  #takeStride(way: THREE.Vector2): boolean {
    if (this.#stride.length() <= EPSILON) {
      if (this.#slidesInVain(way.lengthSq())) return false;
      if (!this._resolveStep(way.clampLength(0, MoveToPosCmd.STRIDE))) return false;
      this.#stride.copy(way);
    }
    way.copy(this.#stride);
    return true;
  }

  /** Turns a step that meets a wall, and answers whether there is any way. */
  _resolveStep(wanted: THREE.Vector2): boolean {
    this._didSlide = this.#meetsWall(wanted);
    if (!this._didSlide) return true;
    for (const angle of MoveToPosCmd.SLIDE_ANGLES) {
      if (this.#meetsWall(turned.copy(wanted).rotateAround(ORIGIN, angle))) continue;
      wanted.copy(turned);
      return true;
    }
    return false;
  }

  /** No way at all leaves the facing as it is. */
  _face(east: number, north: number): void {
    if (east !== 0 || north !== 0) this.object.direction = Math.atan2(north, east) + Math.PI / 2;
  }

  _arrive(unspent: number): number {
    if (this.object === MC) MC.noteMoveEnd(false);
    this._finish();
    return unspent;
  }

  #block(unspent: number): number {
    if (this.object === MC) MC.noteMoveEnd(true);
    this.isComplete = true;
    this.blocked = true;
    this.emit('blocked');
    return unspent;
  }

  #meetsWall(way: THREE.Vector2): boolean {
    const { x, y, z } = this.object.position;
    return this.object.world?.isMoveBlocked(x, y, z, x + way.x, y + way.y) ?? false;
  }

  #heightAt(x: number, y: number, length: number): number | undefined {
    const { world, position, _needsGroundZ } = this.object;
    if (!world) return undefined;
    // Ground that is known to be missing isn't probed for, and complained of, in every frame.
    if ((_needsGroundZ || this._chunkWaitTime > 0) && !world._chunkLoadedAt(x, y)) return undefined;
    if (_isFlying(this.object)) return _flyHeight(world, x, y, position.z, length);
    return world.findHighPoint(x, y, position.z + STEP_HEIGHT);
  }

  #waitForGround(x: number, y: number, delta: number): number {
    const isOnItsWay = this.object.world?._chunkLoadedAt(x, y) === false;
    if (!isOnItsWay || this._chunkWaitTime >= MoveToPosCmd.CHUNK_WAIT_PATIENCE) return this.#block(delta);
    this._chunkWaitTime += delta;
    return 0;
  }

  /** Keeps its height. Ground that comes later may lie above that, so it is dropped onto it then. */
  #stepBlindly(x: number, y: number): void {
    const actor = this.object;
    actor.setPosition(x, y, actor.position.z);
    if (!actor.world?._chunkLoadedAt(x, y)) actor.dropFromSky();
  }

  #slidesInVain(distSq: number): boolean {
    if (this._didSlide && distSq >= this._bestDistSq) {
      this._noProgressTime += MoveToPosCmd.STRIDE / (this.object.moveSpeed * METRES_PER_CM);
    } else {
      this._noProgressTime = 0;
      if (this._didSlide) this._bestDistSq = distSq;
    }
    return this._noProgressTime > MoveToPosCmd.SLIDE_PATIENCE;
  }
}
