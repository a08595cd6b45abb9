import * as THREE from 'three';
import { DRAW_ORDER } from '../../constants/drawOrder';
import type { SceneTexture } from '../../platform/scene/SceneTexture';

const FRAMES = 25;
const FRAME_MS = 100;
/** One repeat of the water's picture; metres. */
const REPEAT = 16;

const framePath = (number: number) => `3Ddata\\DIDUZ\\WATER\\OCEAN01_${String(number).padStart(2, '0')}.DDS`;

/** A rectangle of water. All water of all zones shares one material, and moves in step. */
export class OceanBlock {
  /** Kept for the page's life. */
  static _material: THREE.ShaderMaterial | null = null;
  static readonly frames: SceneTexture[] = [];

  readonly start: THREE.Vector3;
  readonly end: THREE.Vector3;

  /** Two opposite corners, in metres from the zone's root; the first gives the height. */
  constructor(start: THREE.Vector3, end: THREE.Vector3) {
    this.start = start;
    this.end = end;
  }

  static _loadMaterial(): THREE.ShaderMaterial {
    if (OceanBlock._material) return OceanBlock._material;
    for (let i = 1; i <= FRAMES; i++) OceanBlock.frames.push(TextureManager.load(framePath(i)));
    const material = ShaderManager.get('water')!.clone();
    material.uniforms = { texture1: { value: OceanBlock.frames[0] }, worldTint: WorldEnv.worldTintUniform };
    material.transparent = true;
    // It only adds light: what is drawn later shows through it.
    material.depthWrite = false;
    material.blending = THREE.CustomBlending;
    material.blendEquation = THREE.AddEquation;
    material.blendSrc = THREE.SrcAlphaFactor;
    material.blendDst = THREE.OneFactor;
    OceanBlock._material = material;
    return material;
  }

  /** Shows the picture of the moment. */
  static update(_delta?: number): void {
    if (!OceanBlock._material) return;
    OceanBlock._material.uniforms.texture1.value = OceanBlock.frames[Math.floor(Date.now() / FRAME_MS) % FRAMES];
  }

  load(): THREE.Mesh {
    const { start, end } = this;
    const corners = [start.x, start.y, end.x, start.y, end.x, end.y, start.x, end.y];
    const vertices = [0, 2, 4, 6].flatMap((i) => [corners[i], corners[i + 1], start.z]);
    const geometry = new THREE.BufferGeometry();
    geometry.setAttribute('position', new THREE.Float32BufferAttribute(vertices, 3));
    geometry.setAttribute(
      'uv',
      new THREE.Float32BufferAttribute(
        corners.map((place) => place / REPEAT),
        2,
      ),
    );
    geometry.setIndex(new THREE.Uint16BufferAttribute([0, 3, 2, 2, 1, 0], 1));
    const mesh = new THREE.Mesh(geometry, OceanBlock._loadMaterial());
    mesh.renderOrder = DRAW_ORDER.GLINTS;
    return mesh;
  }
}

declare global {
  var OceanBlock: typeof import('./OceanBlock').OceanBlock;
}
globalThis.OceanBlock = OceanBlock;
