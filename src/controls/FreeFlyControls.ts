import * as THREE from 'three';
import type { EventEmitter } from '../util/EventEmitter';
import { Subscriptions } from '../util/Subscriptions';
import type { InputEvents } from './InputManager';
import { MOVEMENT_KEYS, newMoveState } from './moveState';

/** A drag turns by 0.3 degrees a pixel. */
const RADIANS_PER_PIXEL = (0.3 / 180) * Math.PI;

/** Shift, Q and E. */
const SPEED_KEYS: Record<number, number> = { 16: 5, 81: 1 / 4, 69: 4 };
const R = 82;

const way = new THREE.Vector3();

/** Flies a camera where it looks: W, A, S, D, R and F move, a drag turns, Shift, Q and E change the speed. */
export class FreeFlyControls {
  movementSpeed = 1;
  movementSpeedMultiplier = 1;
  readonly moveState = newMoveState();

  readonly #object: THREE.Camera;
  readonly #subscriptions: Subscriptions;
  readonly #moveVector = new THREE.Vector3();
  /** Yaw about the world's vertical axis, pitch about the camera's own horizontal one. */
  readonly #angles = new THREE.Euler(0, 0, 0, 'ZYX');
  #buttons = 0;
  #pageX = 0;
  #pageY = 0;

  constructor(camera: THREE.Camera, input: EventEmitter<InputEvents> = InputManager) {
    this.#object = camera;
    this.setRotationFromQuaternion(camera.quaternion);
    camera.quaternion.setFromEuler(this.#angles);
    this.#subscriptions = new Subscriptions(input, {
      mousemove: (event) => this.#drag(event),
      mousedown: (event) => this.#press(event),
      mouseup: (event) => this.#release(event),
      keydown: (event) => this.#keyDown(event),
      keyup: (event) => this.#keyUp(event),
    });
  }

  /** Takes an orientation as the one that further drags start from. */
  setRotationFromQuaternion(orientation: THREE.Quaternion): void {
    this.#angles.setFromQuaternion(orientation);
  }

  update(delta: number): void {
    const step = delta * this.movementSpeed * this.movementSpeedMultiplier;
    const { x, y, z } = this.#moveVector;
    const { position, quaternion } = this.#object;
    position.addScaledVector(way.set(x, 0, z).applyQuaternion(quaternion), step);
    position.z += y * step;
  }

  dispose(): void {
    this.#subscriptions.dispose();
  }

  #keyDown({ altKey, keyCode }: KeyboardEvent): void {
    if (altKey) return;
    if (keyCode in SPEED_KEYS) this.movementSpeedMultiplier = SPEED_KEYS[keyCode];
    if (keyCode === R) {
      this.setRotationFromQuaternion(this.#object.quaternion);
      this.#object.quaternion.setFromEuler(this.#angles);
    }
    this.#hold(keyCode, 1);
  }

  #keyUp({ keyCode }: KeyboardEvent): void {
    if (keyCode in SPEED_KEYS) this.movementSpeedMultiplier = 1;
    this.#hold(keyCode, 0);
  }

  #hold(keyCode: number, held: 0 | 1): void {
    const key = MOVEMENT_KEYS[keyCode];
    if (key) this.moveState[key] = held;
    const { up, down, left, right, forward, back } = this.moveState;
    this.#moveVector.set(right - left, up - down, back - forward);
  }

  #press(event: MouseEvent): void {
    event.preventDefault();
    event.stopPropagation();
    this.#buttons++;
    this.#pageX = event.pageX;
    this.#pageY = event.pageY;
  }

  #release(event: MouseEvent): void {
    event.preventDefault();
    event.stopPropagation();
    // A button pressed elsewhere is released here too.
    this.#buttons = Math.max(0, this.#buttons - 1);
  }

  #drag({ pageX, pageY }: MouseEvent): void {
    if (this.#buttons === 0) return;
    this.#angles.z += (this.#pageX - pageX) * RADIANS_PER_PIXEL;
    this.#angles.x += (this.#pageY - pageY) * RADIANS_PER_PIXEL;
    this.#pageX = pageX;
    this.#pageY = pageY;
    this.#object.quaternion.setFromEuler(this.#angles);
  }
}
