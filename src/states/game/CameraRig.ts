import * as THREE from 'three';
import { EPSILON } from '../../constants/units';
import { OrbitControls } from '../../controls/OrbitControls';
import type { MapSurfaces } from '../../maps/MapSurfaces';
import type { GroundPoint } from '../../maps/types';
import { closeSight, openSight } from '../../render/sight';
import type { StickVector } from '../../types/StickVector';
import { distanceBetween } from '../../util/distanceBetween';
import { isWithin } from '../../util/isWithin';
import { slerp1d } from '../../util/slerp1d';

// Metres, radians, and radians per second.
const ANCHOR_HEIGHT = 1.6;
const START_OFFSET = new THREE.Vector3(-9, -9, 9);
const LIMITS = { minPolarAngle: Math.PI / 6, maxPolarAngle: Math.PI / 2 + 0.35, minDistance: 1.5, maxDistance: 25 };
const CAMERA_GROUND_CLEARANCE = 0.5;
/** What is built higher above the anchor is a roof, not a floor. */
const PROBE_ABOVE_ANCHOR = 0.5;
const CAMERA_STICK_YAW = 2.5;
const CAMERA_STICK_PITCH = 1.5;

/** The swing behind the player: how long it leaves the camera to the hand, and below which angle it rests. */
const CAMERA_FOLLOW_RESUME_MS = 1500;
const CAMERA_FOLLOW_DEAD = 0.05;
/** The share of the way that it makes in a second, and its top speed. */
const CAMERA_FOLLOW_EASE = 2;
const CAMERA_FOLLOW_RATE = 1.5;

const probe = new THREE.Raycaster(new THREE.Vector3(), new THREE.Vector3(0, 0, -1));

/**
 * The camera that follows the player. Its only memory is its offset from the anchor: the player's hand changes it, the
 * swing turns it, and the ground lifts it.
 */
export class CameraRig {
  /** What the camera looks at: the player's head. */
  readonly anchor = new THREE.Object3D();
  controls: OrbitControls | null = null;
  #lastInput = 0;
  /** What the shake has added to the camera's position. */
  readonly #shake = new THREE.Vector3();

  setUp(feet: THREE.Vector3): void {
    scene.add(this.anchor);
    this.anchorAbove(feet);
    // The control takes its frame from the up axis when it is made.
    camera.up.set(0, 0, 1);
    camera.position.addVectors(this.anchor.position, START_OFFSET);
    this.controls = Object.assign(new OrbitControls(camera), LIMITS);
    this.controls.target.copy(this.anchor.position);
    this.controls.update();
  }

  takeDown(): void {
    ScreenShake.stop();
    this.takeShakeOff();
    closeSight();
    this.#lastInput = 0;
    this.anchor.removeFromParent();
    this.controls?.dispose();
    this.controls = null;
  }

  /** The player has a hand on the camera, or may have: the swing waits. */
  noteInput(): void {
    this.#lastInput = Date.now();
  }

  allowDragging(allowed: boolean): void {
    if (this.controls) this.controls.noRotate = !allowed;
  }

  /** Where the camera looks along the ground, 1 long; nowhere when it looks straight down. */
  forward(): GroundPoint | null {
    if (!this.controls) return null;
    const x = this.controls.target.x - camera.position.x;
    const y = this.controls.target.y - camera.position.y;
    const length = Math.hypot(x, y);
    return length < EPSILON ? null : { x: x / length, y: y / length };
  }

  turnByStick(stick: StickVector | null | undefined, delta: number): void {
    if (!stick || !this.controls) return;
    this.noteInput();
    this.controls.rotateLeft(CAMERA_STICK_YAW * stick.x * delta);
    this.controls.rotateUp(CAMERA_STICK_PITCH * stick.y * delta);
    this.controls.update();
  }

  anchorAbove({ x, y, z }: THREE.Vector3): void {
    this.anchor.position.set(x, y, z + ANCHOR_HEIGHT);
  }

  /** `heading` is where stick or keys steer, if they do. */
  follow(heading: number | null, delta: number): void {
    if (!this.controls) return;
    const { target } = this.controls;
    camera.position.sub(target).add(this.anchor.position);
    target.copy(this.anchor.position);
    if (heading !== null && !isWithin(CAMERA_FOLLOW_RESUME_MS, this.#lastInput)) swingBehind(target, heading, delta);
    if (GZM.map) keepAboveGround(target, GZM.map);
    openSight(camera.position, target);
  }

  /** For a scene, instead of following. */
  place(position: THREE.Vector3, target: THREE.Vector3): void {
    this.takeShakeOff();
    this.controls?.target.copy(target);
    camera.position.copy(position);
    camera.lookAt(target);
    if (GZM.map) keepAboveGround(target, GZM.map);
  }

  putShakeOn(delta: number): void {
    if (ScreenShake.isActive()) camera.position.add(this.#shake.copy(ScreenShake.update(delta)));
  }

  /** Left on, the offsets of all frames would add up. */
  takeShakeOff(): void {
    camera.position.sub(this.#shake);
    this.#shake.set(0, 0, 0);
  }
}

function swingBehind(target: THREE.Vector3, heading: number, delta: number): void {
  const { position } = camera;
  const radius = distanceBetween(position, target);
  if (radius < EPSILON) return;
  const bearing = Math.atan2(position.y - target.y, position.x - target.x);
  const error = slerp1d(heading + Math.PI, bearing);
  if (Math.abs(error) < CAMERA_FOLLOW_DEAD) return;
  const most = CAMERA_FOLLOW_RATE * delta;
  const turned = bearing + THREE.MathUtils.clamp(error * Math.min(1, delta * CAMERA_FOLLOW_EASE), -most, most);
  position.x = target.x + radius * Math.cos(turned);
  position.y = target.y + radius * Math.sin(turned);
  camera.lookAt(target);
}

function keepAboveGround(target: THREE.Vector3, map: MapSurfaces): void {
  const lowest = floorUnderCamera(target, map) + CAMERA_GROUND_CLEARANCE;
  if (camera.position.z >= lowest) return;
  camera.position.z = lowest;
  camera.lookAt(target);
}

function floorUnderCamera(target: THREE.Vector3, map: MapSurfaces): number {
  const { x, y, z } = camera.position;
  const probeTop = target.z + PROBE_ABOVE_ANCHOR;
  // A hill counts however high it is, unless the player is under the ground too: in a cave, or not yet put onto it.
  const isInTheOpen = (map.findGroundHeight(target.x, target.y) ?? Number.POSITIVE_INFINITY) <= target.z;
  const land = map.findGroundHeight(x, y) ?? Number.NEGATIVE_INFINITY;
  const ground = isInTheOpen || land <= probeTop ? land : Number.NEGATIVE_INFINITY;
  // Most of the time the camera is far above all that the ray could find.
  if (z >= probeTop + CAMERA_GROUND_CLEARANCE) return ground;
  probe.ray.origin.set(x, y, probeTop);
  return Math.max(ground, map.rayPickDown(probe, x, y, true)?.point.z ?? ground);
}
