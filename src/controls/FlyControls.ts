/*
 * Input events only set flags of 0 or 1 in the move state; the camera shifts when `update` turns
 * those flags into a step. So the owner has to call `update` for each frame, and `dispose` at the
 * end to drop the subscriptions.
 */
import * as THREE from 'three';
import type { EventEmitter } from '../util/EventEmitter';
import { Subscriptions } from '../util/Subscriptions';
import type { InputEvents } from './InputManager';
import { MOVEMENT_KEYS, type MoveState, newMoveState } from './moveState';

/** The left and the right mouse button move too, unless a drag is meant to look around. */
const BUTTONS: Record<number, keyof MoveState> = { 0: 'forward', 2: 'back' };

/** Moves a camera along the world's axes, and never turns it. */
export class FlyControls {
  movementSpeed = 1;
  autoForward = false;
  dragToLook = false;
  domElement: HTMLElement | undefined;
  readonly moveState = newMoveState();

  readonly #object: THREE.Camera;
  readonly #subscriptions: Subscriptions;
  readonly #moveVector = new THREE.Vector3();

  constructor(camera: THREE.Camera, input: EventEmitter<InputEvents> = InputManager) {
    this.#object = camera;
    this.#subscriptions = new Subscriptions(input, {
      mousedown: (event) => this.#button(event, 1),
      mouseup: (event) => this.#button(event, 0),
      keydown: ({ altKey, keyCode }) => {
        // Alt blocks presses only. A release counts even with Alt down, or the key would stay
        // held.
        if (!altKey) this.#hold(MOVEMENT_KEYS[keyCode], 1);
      },
      keyup: ({ keyCode }) => this.#hold(MOVEMENT_KEYS[keyCode], 0),
    });
  }

  update(delta: number): void {
    const { up, down, left, right, forward, back } = this.moveState;
    // Holding back suspends `autoForward`, while forward and back held together cancel out.
    const ahead = forward || (this.autoForward && !back) ? 1 : 0;
    // Left is +x, ahead -z. With forward held, speed 4 and delta 0.5, z falls by 2; diagonals
    // aren't normalised, so they go faster.
    this.#moveVector.set(left - right, back - ahead, up - down);
    this.#object.position.addScaledVector(this.#moveVector, delta * this.movementSpeed);
  }

  dispose(): void {
    this.#subscriptions.dispose();
  }

  #button(event: MouseEvent, held: 0 | 1): void {
    event.preventDefault();
    event.stopPropagation();
    if (!this.dragToLook) this.#hold(BUTTONS[event.button], held);
  }

  #hold(key: keyof MoveState | undefined, held: 0 | 1): void {
    // Keys and buttons without a direction, such as the middle one, arrive as undefined.
    if (key) this.moveState[key] = held;
  }
}
