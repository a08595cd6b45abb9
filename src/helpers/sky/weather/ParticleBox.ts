import * as THREE from 'three';

/** Half the width of the box, and its height; metres. */
const AREA_XY = 30;
export const AREA_Z = 25;

/** Below this share of its strength there is nothing to see. */
const LEAST_INTENSITY = 0.01;

const random = (least: number, most: number) => least + Math.random() * (most - least);

/** A box of falling points. Whoever moves it keeps the camera inside. */
export class ParticleBox {
  readonly count: number;
  /** Of the points, in the box's own frame: x, y and the height above its floor. */
  readonly positions: Float32Array;
  /** Each point's own share of the fall speed. */
  readonly speeds: Float32Array;
  readonly baseOpacity: number;
  readonly material: THREE.PointsMaterial;
  readonly points: THREE.Points;

  /** `size` is that of a point, in metres. */
  constructor(count: number, map: THREE.Texture, size: number, baseOpacity: number) {
    this.count = count;
    this.baseOpacity = baseOpacity;
    this.positions = new Float32Array(3 * count);
    this.speeds = new Float32Array(count);
    for (let i = 0; i < count; i++) {
      this.#scatter(i);
      this.positions[3 * i + 2] = random(0, AREA_Z);
      this.speeds[i] = random(0.7, 1.3);
    }
    const geometry = new THREE.BufferGeometry();
    geometry.setAttribute('position', new THREE.BufferAttribute(this.positions, 3).setUsage(THREE.DynamicDrawUsage));
    this.material = new THREE.PointsMaterial({ map, size, transparent: true, opacity: 0, depthWrite: false });
    this.points = new THREE.Points(geometry, this.material);
    this.points.frustumCulled = false;
    this.points.visible = false;
  }

  /** From 0 to 1. */
  setIntensity(intensity: number): void {
    this.material.opacity = this.baseOpacity * intensity;
    this.points.visible = intensity > LEAST_INTENSITY;
  }

  /** Times are seconds, speeds metres a second; `sway` is the greatest speed sideways. */
  update(delta: number, fallSpeed: number, sway: number, time: number): void {
    if (!this.points.visible) return;
    const { positions, speeds, count } = this;
    for (let i = 0; i < count; i++) {
      const z = 3 * i + 2;
      positions[z] -= fallSpeed * speeds[i] * delta;
      if (positions[z] < 0) {
        positions[z] += AREA_Z;
        this.#scatter(i);
      } else if (sway > 0) {
        positions[3 * i] += Math.sin(time * 0.9 + i) * sway * delta;
      }
    }
    this.points.geometry.attributes.position.needsUpdate = true;
  }

  #scatter(i: number): void {
    this.positions[3 * i] = random(-AREA_XY, AREA_XY);
    this.positions[3 * i + 1] = random(-AREA_XY, AREA_XY);
  }
}
