import * as THREE from 'three';
import type { AnimationData } from '../loaders/models/AnimationData';
import { CHANNEL_TYPE, type FrameValue } from '../loaders/models/MotionChannel';
import { Animator } from './Animator';

/**
 * Moves the vertices of a geometry, and with it every mesh that draws it. A channel's index is a vertex' number; the
 * last of several writers wins.
 */
export class GeometryAnimator extends Animator {
  readonly #geometry: THREE.BufferGeometry;
  readonly #attributes: THREE.BufferGeometry['attributes'];
  /** The channels that the geometry has been made ready for: a motion may come late, and fill its record then. */
  #covered: AnimationData['channels'] | undefined;

  constructor(geometry: THREE.BufferGeometry, animationData: AnimationData) {
    // The base passes its targets only to what is replaced below.
    super([geometry as object as THREE.Object3D], animationData);
    this.#geometry = geometry;
    this.#attributes = geometry.attributes;
    this.reset();
  }

  /** A geometry has neither a matrix nor weights. */
  override reset(): void {
    if (this.#covered === this.data.channels) return;
    this.#covered = this.data.channels;
    checkMotion(this.#geometry, this.data);
    coverMotion(this.#geometry, this.data);
  }

  override resetBlendWeights(): void {}

  override _applyChannel(index: number, type: number, value: FrameValue): void {
    switch (type) {
      case CHANNEL_TYPE.Position: {
        const { x, y, z } = value as THREE.Vector3;
        write(this.#attributes.position, 3 * index, x, y, z);
        break;
      }
      case CHANNEL_TYPE.Alpha:
        write(this.#attributes.alpha, index, value as number);
        break;
      case CHANNEL_TYPE.Uv1: {
        const { x, y } = value as THREE.Vector2;
        write(this.#attributes.uv, 2 * index, x, y);
      }
    }
  }
}

type Attribute = THREE.BufferGeometry['attributes'][string];

/** What lies past the attribute's end is lost, as it should be. */
function write(attribute: Attribute | undefined, at: number, x: number, y?: number, z?: number): void {
  if (!attribute) return;
  const { array } = attribute;
  array[at] = x;
  if (y !== undefined) array[at + 1] = y;
  if (z !== undefined) array[at + 2] = z;
  (attribute as THREE.BufferAttribute).needsUpdate = true;
}

/** Warns of what the motion wants to move and the geometry lacks, and gives it the opacity that it may lack. */
function checkMotion(geometry: THREE.BufferGeometry, { channels }: AnimationData): void {
  const { attributes } = geometry;
  for (const { type } of channels) {
    switch (type) {
      case CHANNEL_TYPE.Position:
        if (attributes.position) break;
        console.warn('Encountered vertex position animation with no attribute on mesh.');
        return;
      case CHANNEL_TYPE.Alpha:
        // Opaque, so that vertices which the motion doesn't name stay visible.
        if (!attributes.alpha) {
          const opaque = new Float32Array(attributes.position.count).fill(1);
          geometry.setAttribute('alpha', new THREE.BufferAttribute(opaque, 1));
        }
        break;
      case CHANNEL_TYPE.Normal:
        break;
      case CHANNEL_TYPE.Uv1:
        if (attributes.uv) break;
        console.warn('Encountered vertex uv animation with no attribute on mesh.');
        return;
      default:
        console.warn('Encountered unhandled vertex animation channel type:', type);
    }
  }
}

/** What moves out of its rest shape must not vanish at the edge of the screen. */
function coverMotion({ boundingSphere }: THREE.BufferGeometry, { channels }: AnimationData): void {
  if (!boundingSphere) return;
  for (const { type, frames } of channels) {
    if (type !== CHANNEL_TYPE.Position) continue;
    for (const place of frames) boundingSphere.expandByPoint(place as THREE.Vector3);
  }
}

declare global {
  var GeometryAnimator: typeof import('./GeometryAnimator').GeometryAnimator;
}
globalThis.GeometryAnimator = GeometryAnimator;
