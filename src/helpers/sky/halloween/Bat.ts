/*
 * Flies one bat around a player by steering and not along a path. Each update first checks whether
 * the bat has strayed too far and must be spawned anew, then lets a random wander choose its turn
 * and speed, adds a pull towards home, moves and tilts the root object, and at last beats the
 * wings. The pull is worked out afresh each time and never stored, so the wander carries on
 * undisturbed beneath it.
 */
import * as THREE from 'three';
import { damp } from '#src/util/damp';
import { distanceBetween } from '#src/util/distanceBetween';
import { batShapes, type Side } from './batShapes';

const { clamp, randFloat } = THREE.MathUtils;

/** Metres, seconds and radians. */
const SCALE = [0.9, 1.2] as const;
const SPEED = [2.5, 4] as const;
/** Beyond this distance from home a bat turns back, the faster the farther it is. */
const LEASH = 5;
const CHASE_PER_M = 1.5;
/**
 * Reached about 13.3 m beyond the leash, at 1.5 per metre.
 */
const CHASE_MAX = 20;
/** A bat this far from the player is set down near them. */
const RESPAWN_DIST = 45;
const SPAWN_RADIUS = 4;
const CRUISE = [2.5, 5.5] as const;
const TURN_MAX = 2.2;
const STEER_MAX = 3;
const RETARGET_SECONDS = [0.3, 1] as const;
/** Sudden darts. */
const JINK_TURN = 5.5;
/**
 * Chance per second, multiplied by the frame's delta, so the rate hardly depends on the frame
 * rate. The same goes for GLIDE_CHANCE.
 */
const JINK_CHANCE = 0.35;
const JINK_SECONDS = [0.15, 0.3] as const;
const BANK_PER_TURN = 0.22;
const BANK_MAX = 0.75;
const CLIMB_MAX = 1.2;
const FLAP_HZ = [7, 9] as const;
const GLIDE_CHANCE = 0.12;
const GLIDE_SECONDS = [0.3, 0.6] as const;

interface Wing {
  side: Side;
  shoulder: THREE.Object3D;
  wrist: THREE.Object3D;
}

const pick = ([least, most]: readonly [number, number]) => randFloat(least, most);

/**
 * Brings an angle into -π to π, so that the bat turns the short way: a difference of -6 becomes
 * about 0.28.
 */
function wrapAngle(angle: number): number {
  let wrapped = angle;
  while (wrapped > Math.PI) wrapped -= 2 * Math.PI;
  while (wrapped < -Math.PI) wrapped += 2 * Math.PI;
  return wrapped;
}

function bone(geometry: THREE.BufferGeometry, material: THREE.Material): THREE.Mesh {
  const mesh = new THREE.Mesh(geometry, material);
  // Rays pass through the bat, so it can't be picked in place of what is behind it.
  mesh.raycast = () => {};
  return mesh;
}

/** A small bat that never flies straight, and never far from somebody. */
export class Bat {
  readonly rootObj = new THREE.Object3D();
  readonly #wings: Wing[];

  #cruise = 0;
  #heading = 0;
  #speed = 0;
  /**
   * Null until the first retarget; till then the speed from spawn holds.
   */
  #targetSpeed: number | null = null;
  #turn = 0;
  #targetTurn = 0;
  #retargetIn = 0;
  #jinkLeft = 0;
  #climb = 0;
  #time = randFloat(0, 100);

  readonly #flapHz = pick(FLAP_HZ);
  #phase = randFloat(0, 2 * Math.PI);
  #glideLeft = 0;

  constructor() {
    const { body, bodySkin } = batShapes();
    // Roll is applied first, then pitch, then heading, so the bat banks about its own length
    // whichever way it flies.
    this.rootObj.rotation.order = 'ZYX';
    this.rootObj.scale.setScalar(pick(SCALE));
    this.rootObj.add(bone(body, bodySkin));
    this.#wings = ([1, -1] as const).map((side) => this.#growWing(side));
  }

  /** Sets the bat down somewhere around the feet. */
  spawn(feet: THREE.Vector3Like): void {
    const angle = randFloat(0, 2 * Math.PI);
    // The root spreads the bats evenly over the disc; a plain random distance would crowd them at
    // the centre.
    const distance = SPAWN_RADIUS * Math.sqrt(Math.random());
    this.#cruise = pick(CRUISE);
    this.rootObj.position.set(
      feet.x + Math.cos(angle) * distance,
      feet.y + Math.sin(angle) * distance,
      feet.z + this.#cruise,
    );
    this.#heading = randFloat(0, 2 * Math.PI);
    this.#speed = pick(SPEED);
    this.#targetTurn = randFloat(-TURN_MAX, TURN_MAX);
    this.#retargetIn = pick(RETARGET_SECONDS);
    this.#turn = this.#jinkLeft = this.#climb = 0;
  }

  update(delta: number, feet: THREE.Vector3Like, home: THREE.Vector3Like): void {
    const { position, rotation } = this.rootObj;
    // The largest gap along one axis, not the true distance: 40 m off in both x and y still counts
    // as 40.
    const farthest = Math.max(
      Math.abs(position.x - feet.x),
      Math.abs(position.y - feet.y),
      Math.abs(position.z - feet.z),
    );
    if (farthest > RESPAWN_DIST) {
      this.spawn(feet);
      return;
    }
    this.#time += delta;
    this.#wander(delta);

    let steer = 0;
    let chase = 0;
    const beyond = distanceBetween(home, position) - LEASH;
    if (beyond > 0) {
      const error = wrapAngle(Math.atan2(home.y - position.y, home.x - position.x) - this.#heading);
      // The pull grows to full strength over the first 4 m. At 2 m beyond the leash and 1 radian
      // off course, steer is 2 × 0.5 = 1 and chase is 3 × cos(1), about 1.6.
      steer = clamp(2 * error, -STEER_MAX, STEER_MAX) * Math.min(1, beyond / 4);
      // Only once it faces home.
      chase = Math.min(CHASE_MAX, beyond * CHASE_PER_M) * Math.max(0, Math.cos(error));
    }
    const turn = this.#turn + steer;
    this.#heading = wrapAngle(this.#heading + turn * delta);
    if (this.#targetSpeed !== null) this.#speed = damp(this.#speed, this.#targetSpeed, 1.5, delta);

    // Height follows the player's feet, not home, and sways by 0.7 m; the flap rate shifts the
    // sway from bat to bat.
    const height = feet.z + this.#cruise + 0.7 * Math.sin(0.9 * this.#time + this.#flapHz);
    const climb = clamp(1.5 * (height - position.z), -CLIMB_MAX, CLIMB_MAX);
    this.#climb = damp(this.#climb, climb, 3, delta);

    const speed = this.#speed + chase;
    position.x += Math.cos(this.#heading) * speed * delta;
    position.y += Math.sin(this.#heading) * speed * delta;
    position.z += this.#climb * delta;
    // Leans into the turn. A dart of 5.5 would give 1.21, so the limit of 0.75 holds it.
    const roll = clamp(-turn * BANK_PER_TURN, -BANK_MAX, BANK_MAX);
    rotation.set(roll, -Math.atan2(this.#climb, speed), this.#heading);
    this._flap(delta);
  }

  _flap(delta: number): void {
    let arm = 0.12;
    let hand = -0.05;
    let fold = 1;
    // The phase stands still during a glide, so the beat resumes where it stopped.
    if (this.#glideLeft > 0) {
      this.#glideLeft -= delta;
    } else {
      if (Math.random() < GLIDE_CHANCE * delta) this.#glideLeft = pick(GLIDE_SECONDS);
      this.#phase += 2 * Math.PI * this.#flapHz * delta;
      arm = 0.15 + 0.85 * Math.sin(this.#phase);
      // It lags behind the arm, so that the wing bends.
      hand = 0.05 + 0.45 * Math.sin(this.#phase - 0.9);
      // The hand draws in by up to 30% while the arm rises, and is at full span on the way down.
      fold = 1 - 0.3 * Math.max(0, Math.cos(this.#phase));
    }
    for (const { side, shoulder, wrist } of this.#wings) {
      // The side's sign mirrors the angle, so that both wings rise together.
      shoulder.rotation.x = arm * side;
      wrist.rotation.x = hand * side;
      wrist.scale.y = fold;
    }
  }

  #wander(delta: number): void {
    this.#retargetIn -= delta;
    if (this.#retargetIn <= 0) {
      this.#targetTurn = randFloat(-TURN_MAX, TURN_MAX);
      this.#retargetIn = pick(RETARGET_SECONDS);
      this.#targetSpeed = pick(SPEED);
    }
    // A dart keeps its turn unchanged until its time is up; only then does the turn ease back to
    // the wander's target.
    if (this.#jinkLeft > 0) {
      this.#jinkLeft -= delta;
    } else if (Math.random() < JINK_CHANCE * delta) {
      this.#jinkLeft = pick(JINK_SECONDS);
      this.#turn = Math.random() < 0.5 ? JINK_TURN : -JINK_TURN;
    }
    if (this.#jinkLeft <= 0) this.#turn = damp(this.#turn, this.#targetTurn, 4, delta);
  }

  #growWing(side: Side): Wing {
    const { arms, hands, wingSkin } = batShapes();
    const shoulder = new THREE.Object3D();
    shoulder.position.set(0.015, 0.02 * side, 0.008);
    const wrist = new THREE.Object3D();
    wrist.position.set(0, 0.09 * side, 0);
    // The wrist hangs from the shoulder, so the arm's swing carries the hand along, while folding
    // the wrist leaves the arm as it is.
    this.rootObj.add(shoulder.add(bone(arms[side], wingSkin), wrist.add(bone(hands[side], wingSkin))));
    return { side, shoulder, wrist };
  }
}
