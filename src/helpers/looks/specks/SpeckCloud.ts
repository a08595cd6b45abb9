import * as THREE from 'three';

/** From a speck's middle at 0 to its rim at 1: red, green and blue up to 255, and the opacity. */
export type SpeckStops = readonly (readonly [at: number, red: number, green: number, blue: number, opacity: number])[];

const PIXELS = 32;

/** Light that is added to the picture, so a black speck draws nothing. It serves every cloud of a kind, for good. */
export function createSpeckMaterial(stops: SpeckStops): THREE.PointsMaterial {
  const pixels = new Uint8Array(4 * PIXELS * PIXELS);
  const radius = PIXELS / 2;
  for (let i = 0; i < PIXELS * PIXELS; i++) {
    const out = Math.min(1, Math.hypot((i % PIXELS) + 0.5 - radius, Math.floor(i / PIXELS) + 0.5 - radius) / radius);
    const next = stops.findIndex(([at]) => at >= out);
    const [from, ...inner] = stops[next - 1];
    const [to, ...outer] = stops[next];
    const [red, green, blue, opacity] = inner.map((value, k) =>
      THREE.MathUtils.mapLinear(out, from, to, value, outer[k]),
    );
    pixels.set([red, green, blue, 255 * opacity].map(Math.round), 4 * i);
  }
  const map = new THREE.DataTexture(pixels, PIXELS, PIXELS);
  map.magFilter = map.minFilter = THREE.LinearFilter;
  map.needsUpdate = true;
  return new THREE.PointsMaterial({
    map,
    vertexColors: true,
    blending: THREE.AdditiveBlending,
    transparent: true,
    depthWrite: false,
    fog: false,
  });
}

/** A fixed number of points of light in one draw. It is never culled, and no ray hits it. */
export class SpeckCloud extends THREE.Points<THREE.BufferGeometry, THREE.PointsMaterial> {
  readonly positions: Float32Array;
  readonly colors: Float32Array;

  constructor(count: number, material: THREE.PointsMaterial) {
    super(new THREE.BufferGeometry(), material);
    this.positions = new Float32Array(3 * count);
    this.colors = new Float32Array(3 * count);
    this.geometry.setAttribute('position', new THREE.BufferAttribute(this.positions, 3));
    this.geometry.setAttribute('color', new THREE.BufferAttribute(this.colors, 3));
    this.geometry.boundingSphere = new THREE.Sphere(new THREE.Vector3(), Infinity);
    this.frustumCulled = false;
  }

  /** After a change of its positions or colours. */
  upload(): void {
    this.geometry.attributes.position.needsUpdate = true;
    this.geometry.attributes.color.needsUpdate = true;
  }

  override raycast(): void {}
}
