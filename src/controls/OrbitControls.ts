import * as THREE from 'three';
import type { EventEmitter } from '../util/EventEmitter';
import { Subscriptions } from '../util/Subscriptions';
import type { InputEvents } from './InputManager';

const RIGHT = 2;
const MIDDLE = 1;
/** Bits of `buttons` for each `button`. */
const BUTTON_BITS: Record<number, number> = { [MIDDLE]: 4, [RIGHT]: 2 };
/** One step of the wheel, or one move of two fingers. */
const ZOOM_STEP = 0.95;
/** Looking straight along the up axis would leave the camera without a heading. */
const POLE_MARGIN = 0.000001;

const Y_UP = new THREE.Vector3(0, 1, 0);
const offset = new THREE.Vector3();
const sphere = new THREE.Spherical();

/** Turns a camera around a target: right button or one finger turn, wheel, middle button or two fingers zoom. */
export class OrbitControls {
  readonly target = new THREE.Vector3();
  enabled = true;
  noRotate = false;
  noZoom = false;
  minDistance = 0;
  maxDistance = Number.POSITIVE_INFINITY;
  /** The polar angle is measured from the camera's up axis, as it stood when the controls were made. */
  minPolarAngle = 0;
  maxPolarAngle = Math.PI;
  rotateSpeed = 1;
  zoomSpeed = 1;

  readonly #camera: THREE.Camera;
  readonly #subscriptions: Subscriptions;
  readonly #toYUp: THREE.Quaternion;
  readonly #fromYUp: THREE.Quaternion;
  #turn = 0;
  #tilt = 0;
  #scale = 1;
  /** The mouse button that drags, if any. */
  #button: number | undefined;
  #pageX = 0;
  #pageY = 0;
  #fingerGap = 0;

  constructor(camera: THREE.Camera, input: EventEmitter<InputEvents> = InputManager) {
    this.#camera = camera;
    this.#toYUp = new THREE.Quaternion().setFromUnitVectors(camera.up, Y_UP);
    this.#fromYUp = this.#toYUp.clone().invert();
    this.#subscriptions = new Subscriptions(input, {
      mousedown: (event) => this.#press(event),
      mousemove: (event) => this.#drag(event),
      mouseup: ({ button }) => {
        // A click with another button leaves the drag alone.
        if (button === this.#button) this.#endDrag();
      },
      mousewheel: (event) => this.#wheel(event),
      touchstart: (event) => this.#touch(event),
      touchend: (event) => this.#touch(event),
      touchmove: (event) => this.#touchMove(event),
    });
  }

  /** Keeps a turn around the up axis for the next `update`. */
  rotateLeft(angle: number): void {
    this.#turn -= angle;
  }

  /** Keeps a turn towards the up axis for the next `update`. */
  rotateUp(angle: number): void {
    this.#tilt -= angle;
  }

  update(): void {
    const { position } = this.#camera;
    sphere.setFromVector3(offset.subVectors(position, this.target).applyQuaternion(this.#toYUp));
    sphere.theta += this.#turn;
    const polar = THREE.MathUtils.clamp(sphere.phi + this.#tilt, this.minPolarAngle, this.maxPolarAngle);
    sphere.phi = THREE.MathUtils.clamp(polar, POLE_MARGIN, Math.PI - POLE_MARGIN);
    sphere.radius = THREE.MathUtils.clamp(sphere.radius * this.#scale, this.minDistance, this.maxDistance);
    position.copy(this.target).add(offset.setFromSpherical(sphere).applyQuaternion(this.#fromYUp));
    this.#camera.lookAt(this.target);
    this.#turn = 0;
    this.#tilt = 0;
    this.#scale = 1;
  }

  dispose(): void {
    this.#subscriptions.dispose();
  }

  #press(event: MouseEvent): void {
    if (!this.enabled || !(event.button in BUTTON_BITS)) return;
    this.#button = event.button;
    this.#moveTo(event);
  }

  #drag(event: MouseEvent): void {
    if (!this.enabled || this.#button === undefined) return;
    // Released where the page couldn't hear it.
    if (!(event.buttons & BUTTON_BITS[this.#button])) {
      this.#endDrag();
      return;
    }
    if (this.#button === MIDDLE) this.#zoom(event.pageY <= this.#pageY);
    else this.#rotateTo(event);
    this.#moveTo(event);
    this.update();
  }

  #endDrag(): void {
    this.#button = undefined;
  }

  #wheel(event: WheelEvent & { wheelDelta?: number }): void {
    if (!this.enabled) return;
    // The older line-scroll event counts the other way round.
    this.#zoom((event.wheelDelta ?? -event.detail) > 0);
    this.update();
  }

  #touch({ touches }: TouchEvent): void {
    if (touches.length === 1) this.#moveTo(touches[0]);
    else if (touches.length === 2) this.#fingerGap = gapOf(touches);
  }

  #touchMove(event: TouchEvent): void {
    if (!this.enabled) return;
    const { touches } = event;
    if (touches.length === 1) {
      this.#rotateTo(touches[0]);
      this.#moveTo(touches[0]);
    } else if (touches.length === 2) {
      const gap = gapOf(touches);
      if (gap !== this.#fingerGap) this.#zoom(gap > this.#fingerGap);
      this.#fingerGap = gap;
    }
    this.update();
  }

  #rotateTo({ pageX, pageY }: PagePoint): void {
    if (this.noRotate) return;
    const { clientWidth, clientHeight } = document.documentElement;
    this.rotateLeft(((2 * Math.PI * (pageX - this.#pageX)) / clientWidth) * this.rotateSpeed);
    this.rotateUp(((2 * Math.PI * (pageY - this.#pageY)) / clientHeight) * this.rotateSpeed);
  }

  #moveTo({ pageX, pageY }: PagePoint): void {
    this.#pageX = pageX;
    this.#pageY = pageY;
  }

  #zoom(nearer: boolean): void {
    if (this.noZoom) return;
    const step = ZOOM_STEP ** this.zoomSpeed;
    this.#scale *= nearer ? step : 1 / step;
  }
}

interface PagePoint {
  readonly pageX: number;
  readonly pageY: number;
}

function gapOf([a, b]: TouchList | Touch[]): number {
  return Math.hypot(a.pageX - b.pageX, a.pageY - b.pageY);
}
