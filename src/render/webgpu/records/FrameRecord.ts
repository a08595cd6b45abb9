/*
 * Gathers the camera, the lights and the viewport into one uniform buffer that shaders read as
 * `Frame`. Lights add up in an array on the CPU, so `forgetLights` has to run before a pass
 * collects its own. `writeFrame` comes last: it fills in the rest and uploads the whole array. The
 * buffer and its bind group are made once and stay. The matrices and vectors at module level are
 * scratch space for all instances and hold nothing between calls.
 */
import * as THREE from 'three';
import { LIGHT_STRENGTH } from '#src/platform/scene/plainColours';
import { sightUniform } from '../../sight';
import type { Gpu } from '../Gpu';
import { MAX_LIGHTS } from '../programs/prefixes';
import type { Surface } from '../Surface';

/**
 * The last matrix begins at 100 and takes 16.
 */
const FRAME_FLOATS = 116;

/** Where each field of `Frame` begins, in floats. */
const AT = {
  PROJ_ROT: 0,
  PROJ: 16,
  VIEW_ROT: 32,
  CAM_POS: 48,
  TINT: 52,
  SKY: 56,
  AMBIENT: 60,
  LIGHT_COUNT: 63,
  LIGHT_DIR: 64,
  LIGHT_COLOR: 80,
  VIEWPORT: 96,
  SIGHT: 100,
} as const;

/** The cameras' depths run from -1 to 1, WebGPU's from 0. */
const TO_GPU_DEPTH = new THREE.Matrix4().set(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0.5, 0.5, 0, 0, 0, 1);

const projection = new THREE.Matrix4();
const viewRot = new THREE.Matrix4();
const direction = new THREE.Vector3();
const target = new THREE.Vector3();
const sight = new THREE.Matrix4();

/** What all draws of a pass share: the camera, the light of the hour, the lamps and the viewport. */
export class FrameRecord {
  readonly group: GPUBindGroup;
  readonly #queue: GPUQueue;
  readonly #buffer: GPUBuffer;
  readonly #data = new Float32Array(FRAME_FLOATS);

  constructor(gpu: Gpu) {
    this.#queue = gpu.queue;
    this.#buffer = gpu.buffer(this.#data.byteLength, GPUBufferUsage.UNIFORM);
    this.group = gpu.bindGroup(gpu.layouts.uniform, { buffer: this.#buffer });
  }

  /**
   * Clears floats 60 to 95, which include the light count in the ambient colour's fourth place.
   */
  forgetLights(): void {
    this.#data.fill(0, AT.AMBIENT, AT.VIEWPORT);
  }

  /** Ambient lights add up; of directional ones the first few count, and no other kind does. */
  collectLight(light: THREE.Light): void {
    const data = this.#data;
    const count = data[AT.LIGHT_COUNT];
    let at: number = AT.AMBIENT;
    // A directional light past the limit falls through to the next branch and is dropped there,
    // not added to the ambient light.
    if (light instanceof THREE.DirectionalLight && count < MAX_LIGHTS) {
      // Points from the target to the light; both world matrices must be up to date.
      direction.setFromMatrixPosition(light.matrixWorld).sub(target.setFromMatrixPosition(light.target.matrixWorld));
      direction.normalize().toArray(data, AT.LIGHT_DIR + 4 * count);
      at = AT.LIGHT_COLOR + 4 * count;
      data[AT.LIGHT_COUNT]++;
    } else if (!(light instanceof THREE.AmbientLight)) return;
    const strength = light.intensity / LIGHT_STRENGTH;
    data[at] += light.color.r * strength;
    data[at + 1] += light.color.g * strength;
    data[at + 2] += light.color.b * strength;
  }

  writeFrame(camera: THREE.Camera, surface: Surface): void {
    const data = this.#data;
    projection.multiplyMatrices(TO_GPU_DEPTH, camera.projectionMatrix).toArray(data, AT.PROJ);
    // Without its translation, since `relToCam` has already taken the camera's place off.
    viewRot.copy(camera.matrixWorldInverse).setPosition(0, 0, 0).toArray(data, AT.VIEW_ROT);
    projection.multiply(viewRot).toArray(data, AT.PROJ_ROT);
    for (let i = 0; i < 4; i++) data[AT.CAM_POS + i] = camera.matrixWorld.elements[12 + i];

    WorldEnv.worldTintUniform.value.toArray(data, AT.TINT);
    data[AT.TINT + 3] = WorldEnv.autumnTreeUniform.value;
    WorldEnv.skyTintUniform.value.toArray(data, AT.SKY);
    data[AT.SKY + 3] = WorldEnv.skyBlendUniform.value;

    // What a fragment knows of itself is its pixel and its depth.
    const { x, y, w, h } = surface.viewport;
    // From pixels to clip space, with y turned over: in a viewport 800 wide at x = 0, pixel 400
    // gives 0 and pixel 0 gives -1.
    sight.set(2 / w, 0, 0, (-2 * x) / w - 1, 0, -2 / h, 0, (2 * y) / h + 1, 0, 0, 1, 0, 0, 0, 0, 1);
    // Built anew, because the multiplication for `PROJ_ROT` changed `projection` in place.
    projection.multiplyMatrices(TO_GPU_DEPTH, camera.projectionMatrix).invert();
    sight.premultiply(projection).premultiply(camera.matrixWorld).premultiply(sightUniform.value);
    sight.toArray(data, AT.SIGHT);

    data[AT.VIEWPORT] = surface.viewport.w;
    data[AT.VIEWPORT + 1] = surface.viewport.h;
    data[AT.VIEWPORT + 2] = surface.pixelRatio;
    data[AT.VIEWPORT + 3] = surface.height;
    this.#queue.writeBuffer(this.#buffer, 0, data);
  }
}
