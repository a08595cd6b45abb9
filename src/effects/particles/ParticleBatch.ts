/*
 * Packs the particles of one emitter into a single geometry that is filled anew at each draw.
 * `draw` makes room, reads how the planes lie for the camera's present turn, and has `_write`
 * append four corners for each particle that has a size; then it marks the buffers for upload and
 * fits the bounding sphere. The scratch vectors and the box belong to the module and are shared by
 * all batches, so `_write` gives the right result only within a `draw`, which sets them first.
 */
import * as THREE from 'three';
import type { Particle } from './Particle';
import type { ParticleEmitter } from './ParticleEmitter';
import { cellLeft, cellTop, getSharedGeometry } from './ParticleMesh';
import { planeAxes } from './planeAxes';
import { VALUE } from './values';

const FIRST_QUADS = 16;
const CORNERS = 4;
const INDICES = 6;
const RADIANS = Math.PI / 180;
/** Numbers for each corner. */
const ATTRIBUTES = { position: 3, uv: 2, pcolor: 4 };

/**
 * With these the source's share depends on what is already on the screen, so even a sum would come
 * out differently in another order.
 */
const READS_DESTINATION: readonly number[] = [
  THREE.DstColorFactor,
  THREE.OneMinusDstColorFactor,
  THREE.DstAlphaFactor,
  THREE.OneMinusDstAlphaFactor,
  THREE.SrcAlphaSaturateFactor,
];

const box = new THREE.Box3();
const corner = new THREE.Vector3();
const across = new THREE.Vector3();
const up = new THREE.Vector3();
const planeX = new THREE.Vector3();
const planeY = new THREE.Vector3();

/** Draws all particles of an emitter as one mesh, corner for corner where each would lie by itself. */
export class ParticleBatch {
  /** As many as 16 bits can number the corners of. */
  static readonly MAX_QUADS = 16383;

  readonly geometry = new THREE.BufferGeometry();
  readonly mesh: THREE.Mesh<THREE.BufferGeometry, THREE.ShaderMaterial>;
  /** Quads that are drawn, and that there is room for. */
  count = 0;
  capacity = 0;
  readonly #emitter: ParticleEmitter;

  constructor(emitter: ParticleEmitter) {
    this.#emitter = emitter;
    // A clone, since blending and uniforms are set for each emitter. `ParticleEmitter.batching`
    // has made sure that the shader exists.
    const material = ShaderManager.get('particlebatch')!.clone();
    const { blending, blendSrc, blendDst, blendEquation } = emitter.material;
    material.setValues({ blending, blendSrc, blendDst, blendEquation });
    material.uniforms = { texture1: { value: emitter.texture } };
    this.geometry.boundingSphere = new THREE.Sphere();
    // At least 1, since `draw` grows by doubling and would loop without end from 0.
    this._grow(THREE.MathUtils.clamp(Math.trunc(emitter.particleCount), 1, FIRST_QUADS));
    this.mesh = new THREE.Mesh(this.geometry, material);
    this.mesh.visible = false;
    emitter.rootObj.add(this.mesh);
  }

  /** Whether it only adds light. Smoke must be sorted among its neighbours' particles, one by one. */
  static orderFree({ blendEquation, blendSrc, blendDst }: THREE.Material): boolean {
    return blendEquation === THREE.AddEquation && blendDst === THREE.OneFactor && !READS_DESTINATION.includes(blendSrc);
  }

  /** Shows the particles as they are now. */
  draw(particles: readonly Particle[]): void {
    const wanted = Math.min(particles.length, ParticleBatch.MAX_QUADS);
    // From 16, 20 particles lead to 32; the last step goes from 8192 to 16383.
    while (this.capacity < wanted) this._grow(Math.min(2 * this.capacity, ParticleBatch.MAX_QUADS));
    const axes = planeAxes(this.#emitter.alignType);
    planeX.fromArray(axes, 0);
    planeY.fromArray(axes, 3);
    box.makeEmpty();
    this.count = 0;
    // Skipped particles do not raise the count, so the quads lie without gaps and later particles
    // can take the room.
    for (let i = 0; i < particles.length && this.count < wanted; i++) this._write(particles[i]);

    this.mesh.visible = this.count > 0;
    if (this.count === 0) return;
    const { geometry } = this;
    const { position, uv, pcolor } = geometry.attributes;
    position.needsUpdate = uv.needsUpdate = pcolor.needsUpdate = true;
    geometry.setDrawRange(0, INDICES * this.count);
    box.getBoundingSphere(geometry.boundingSphere!);
  }

  clear(): void {
    this.count = 0;
    this.mesh.visible = false;
  }

  /**
   * The texture is left alone, since it is the emitter's own and not a copy.
   */
  dispose(): void {
    this.geometry.dispose();
    this.mesh.material.dispose();
  }

  /**
   * Replaces the buffers without copying their contents, so it must run before the quads are
   * written.
   */
  _grow(capacity: number): void {
    const { geometry } = this;
    // Else the graphics card would keep the old buffers.
    geometry.dispose();
    for (const [name, size] of Object.entries(ATTRIBUTES)) {
      const attribute = new THREE.BufferAttribute(new Float32Array(capacity * CORNERS * size), size);
      geometry.setAttribute(name, attribute.setUsage(THREE.DynamicDrawUsage));
    }
    const plane = getSharedGeometry().index!;
    // Repeats the plane's six indices, four corners further for each quad: entry 7 is 4 * 1 + 2 =
    // 6. The highest index at full size is 4 * 16383 - 1 = 65531, which fits in 16 bits.
    const indices = Uint16Array.from({ length: capacity * INDICES }, (_, i) => {
      return CORNERS * Math.floor(i / INDICES) + plane.getX(i % INDICES);
    });
    geometry.setIndex(new THREE.BufferAttribute(indices, 1));
    this.capacity = capacity;
  }

  _write({ values }: Particle): void {
    const width = values[VALUE.WIDTH];
    const height = values[VALUE.HEIGHT];
    if (width === 0 || height === 0) return;
    const cos = Math.cos(values[VALUE.ROTATION] * RADIANS);
    const sin = Math.sin(values[VALUE.ROTATION] * RADIANS);
    // Turns the axes within the plane: at 90 degrees the width runs along `planeY` and the height
    // against `planeX`.
    across
      .copy(planeX)
      .multiplyScalar(cos * width)
      .addScaledVector(planeY, sin * width);
    up.copy(planeY)
      .multiplyScalar(cos * height)
      .addScaledVector(planeX, -sin * height);

    const { spriteCols, spriteRows } = this.#emitter;
    // Without a sheet the index is ignored, as in `ParticleMesh`; with one row, `cellTop` would
    // give 3 for index 3.
    const isSheet = spriteCols > 1 || spriteRows > 1;
    const left = isSheet ? cellLeft(values, spriteCols) : 0;
    const top = isSheet ? cellTop(values, spriteRows) : 0;
    const plane = getSharedGeometry().attributes;
    const { position, uv, pcolor } = this.geometry.attributes;
    for (let k = 0; k < CORNERS; k++) {
      const vertex = CORNERS * this.count + k;
      corner.fromArray(values, VALUE.X);
      corner.addScaledVector(across, plane.position.getX(k)).addScaledVector(up, plane.position.getY(k));
      box.expandByPoint(corner);
      position.setXYZ(vertex, corner.x, corner.y, corner.z);
      uv.setXY(vertex, left + plane.uv.getX(k) / spriteCols, top + plane.uv.getY(k) / spriteRows);
      pcolor.setXYZW(vertex, values[VALUE.RED], values[VALUE.GREEN], values[VALUE.BLUE], values[VALUE.ALPHA]);
    }
    this.count++;
  }
}
