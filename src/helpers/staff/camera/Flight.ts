import * as THREE from 'three';
import type { OrbitControls } from '#src/controls/OrbitControls';
import type { ScreenPoint } from '#src/types/ScreenPoint';

export interface LentRig {
  camera: THREE.Camera;
  controls: Pick<OrbitControls, 'target' | 'enabled' | 'update'>;
  /** What the orbit follows: the player's head. */
  anchor: THREE.Object3D;
}

/** Metres a second, and what Shift and Ctrl make of it. */
const SPEED = 18;
const SPEED_FAST = 4;
const SPEED_SLOW = 0.25;
/** Radians. At the pole itself the picture would spin. */
const LOOK_PER_PX = 0.0022;
const PITCH_LIMIT = Math.PI / 2 - 0.08;
/** The server forgets a lens that it doesn't hear of, so a still one reports too. */
const SPEC_INTERVAL_MS = 500;

const MOVE_KEYS = { forward: 87, back: 83, left: 65, right: 68, up: 69, down: 81 };
const SHIFT = 16;
const CTRL = 17;

const ahead = new THREE.Vector3();
const limitPitch = (pitch: number) => THREE.MathUtils.clamp(pitch, -PITCH_LIMIT, PITCH_LIMIT);

/** The camera away from the player: keys move it, a drag turns it, and land and company are streamed around it. */
export class Flight {
  /** Only in the air. */
  #rig: LentRig | null = null;
  /** From the anchor, not a place: the player may be moved meanwhile. */
  readonly #savedOffset = new THREE.Vector3();
  /** Holds the camera's own position, so the zone follows it by itself. */
  #centre: { position: THREE.Vector3 } | null = null;
  #yaw = 0;
  #pitch = 0;
  readonly #held = new Set<number>();
  #lookFrom: ScreenPoint | null = null;
  #sinceReportMs = 0;

  takeOff(rig: LentRig): void {
    const { camera, controls } = rig;
    this.#rig = rig;
    this.#savedOffset.subVectors(camera.position, controls.target);
    this.#lookAsTheOrbitDid();
    controls.enabled = false;
    this.#centre = { position: camera.position };
    // In the middle of a teleport there is no centre, and there must be none until the arrival.
    if (GZM.centerObj) GZM.setCenterObject(this.#centre);
    this.#report(camera.position);
  }

  land(): void {
    if (!this.#rig) return;
    const { camera, controls, anchor } = this.#rig;
    this.#rig = null;
    this.letGo();
    controls.target.copy(anchor.position);
    camera.position.addVectors(anchor.position, this.#savedOffset);
    camera.lookAt(controls.target);
    controls.enabled = true;
    controls.update();
    if (GZM.centerObj === this.#centre) GZM.setCenterObject(MC);
    netGame?.spectateOff();
  }

  update(delta: number): void {
    if (!this.#rig) return;
    const { camera, anchor } = this.#rig;
    const { position } = camera;
    if (MC && GZM.centerObj === MC) this.#joinPlayer(position, anchor);

    const cosYaw = Math.cos(this.#yaw);
    const sinYaw = Math.sin(this.#yaw);
    const level = Math.cos(this.#pitch);
    ahead.set(level * cosYaw, level * sinYaw, Math.sin(this.#pitch));
    const step = SPEED * delta * (this.#held.has(SHIFT) ? SPEED_FAST : 1) * (this.#held.has(CTRL) ? SPEED_SLOW : 1);
    const strafe = this.#axis(MOVE_KEYS.right, MOVE_KEYS.left) * step;
    position.addScaledVector(ahead, this.#axis(MOVE_KEYS.forward, MOVE_KEYS.back) * step);
    position.x += sinYaw * strafe;
    position.y -= cosYaw * strafe;
    position.z += this.#axis(MOVE_KEYS.up, MOVE_KEYS.down) * step;
    camera.lookAt(ahead.add(position));

    this.#sinceReportMs += delta * 1000;
    if (this.#sinceReportMs >= SPEC_INTERVAL_MS) this.#report(position);
  }

  /** Answers whether the key moves the camera. */
  press(keyCode: number): boolean {
    this.#held.add(keyCode);
    return Object.values(MOVE_KEYS).includes(keyCode);
  }

  release(keyCode: number): void {
    this.#held.delete(keyCode);
  }

  beginLook(pointer: ScreenPoint): void {
    this.#lookFrom = pointer;
  }

  look(pointer: ScreenPoint): void {
    if (!this.#lookFrom) return;
    this.#yaw -= (pointer.clientX - this.#lookFrom.clientX) * LOOK_PER_PX;
    this.#pitch = limitPitch(this.#pitch - (pointer.clientY - this.#lookFrom.clientY) * LOOK_PER_PX);
    this.#lookFrom = pointer;
  }

  endLook(): void {
    this.#lookFrom = null;
  }

  letGo(): void {
    this.#held.clear();
    this.endLook();
  }

  /** A teleport has ended. Where the lens hung, the new land may have nothing. */
  #joinPlayer(position: THREE.Vector3, anchor: THREE.Object3D): void {
    position.addVectors(anchor.position, this.#savedOffset);
    this.#lookAsTheOrbitDid();
    GZM.setCenterObject(this.#centre);
    this.#report(position);
  }

  #lookAsTheOrbitDid(): void {
    const { x, y, z } = this.#savedOffset;
    if (x === 0 && y === 0 && z === 0) return;
    this.#yaw = Math.atan2(-y, -x);
    this.#pitch = limitPitch(Math.atan2(-z, Math.hypot(x, y)));
  }

  #axis(plus: number, minus: number): number {
    return Number(this.#held.has(plus)) - Number(this.#held.has(minus));
  }

  #report({ x, y }: THREE.Vector3): void {
    this.#sinceReportMs = 0;
    netGame?.spectateAt(x, y);
  }
}
