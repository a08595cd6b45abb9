/** Both renderers side by side in a test, with the game's own shaders and the few services that drawing asks. */
import * as THREE from 'three';
import '#src/datamanagers/scene/ShaderManager';
import { createWebGLRenderer } from '#src/platform/scene/SceneRenderer';
import { WorldScene } from '#src/platform/scene/WorldScene';
import { sightUniform } from '../../sight';
import { TwinRenderers } from './TwinRenderers';

const SIDE = 96;
/** As far out as the zones lie. */
export const ORIGIN = new THREE.Vector3(5200, 5200, 0);

const SHADERS = import.meta.glob<string>('/src/shaders/*', { query: '?raw', import: 'default', eager: true });

export async function openTwins(): Promise<TwinRenderers> {
  ShaderManager._loadShader = (path, callback) => callback(SHADERS[`/src/${path}`]);
  await import('../../shaderMaterials');
  Object.assign(globalThis, {
    WorldEnv: {
      worldTintUniform: { value: new THREE.Color(1, 0.9, 0.7) },
      skyTintUniform: { value: new THREE.Color(0.7, 0.9, 1) },
      skyBlendUniform: { value: 0.3 },
      autumnTreeUniform: { value: 0.6 },
    },
  });
  const gl = createWebGLRenderer({});
  gl.autoClear = false;
  gl.setSize(SIDE, SIDE);
  gl.setClearColor(0x305070);
  return TwinRenderers.beside(gl);
}

/** A new world with two lights. What is added to the answer lies around the point that the camera looks down on. */
export function newStage(): THREE.Object3D {
  globalThis.scene = new WorldScene();
  globalThis.camera = new THREE.PerspectiveCamera(45, 1, 0.1, 100);
  camera.position.set(0.1, -0.2, 4).add(ORIGIN);
  const sun = new THREE.DirectionalLight(0xffe0b0, 2);
  sun.position.set(0.4, -0.6, 1);
  const stage = new THREE.Object3D();
  stage.position.copy(ORIGIN);
  scene.add(new THREE.AmbientLight(0x8080a0, 2), sun, stage);
  return stage;
}

/** Eight by eight texels, all different, and from clear to opaque. */
export function patchwork(seed = 0): THREE.DataTexture {
  const texels = Uint8Array.from({ length: 256 }, (_, i) => (i % 4 === 3 ? i : (i * i * 7 + seed * 90) % 256));
  return Object.assign(new THREE.DataTexture(texels, 8, 8), {
    magFilter: THREE.LinearFilter,
    minFilter: THREE.LinearFilter,
    needsUpdate: true,
  });
}

/** A copy of a registered material, with a value for every uniform that any of them has. */
export function registered(name: string, settings: THREE.MaterialParameters = {}): THREE.ShaderMaterial {
  const material = ShaderManager.get(name)!.clone();
  const values = {
    texture1: patchwork(1),
    texture2: patchwork(2),
    texture3: patchwork(3),
    vLmOffset: new THREE.Vector2(0.5, 0.25),
    vLmScale: new THREE.Vector2(0.25, 0.5),
    uvScale: new THREE.Vector2(0.5, 0.25),
    uvOffset: new THREE.Vector2(0.25, 0.5),
    vColor: new THREE.Color(1, 0.5, 0.2),
    vAlpha: 0.8,
  };
  material.uniforms = {
    ...Object.fromEntries(Object.entries(values).map(([uniform, value]) => [uniform, { value }])),
    worldTint: WorldEnv.worldTintUniform,
    sight: sightUniform,
    skyTint: WorldEnv.skyTintUniform,
    blendRatio: WorldEnv.skyBlendUniform,
    autumn: WorldEnv.autumnTreeUniform,
  };
  material.setValues(settings);
  return material;
}

/** A ball with every attribute that a rigid program reads. */
export function ball(material: THREE.Material, x = 0, radius = 1): THREE.Mesh {
  const geometry = new THREE.SphereGeometry(radius, 12, 8);
  const { uv } = geometry.attributes;
  const varied = (size: number) => Float32Array.from({ length: uv.count * size }, (_, i) => ((i * 37) % 100) / 100);
  geometry.setAttribute('uv2', uv.clone()).setAttribute('uv3', uv.clone());
  for (const [name, size] of Object.entries({ color: 3, pcolor: 4, alpha: 1 })) {
    geometry.setAttribute(name, new THREE.BufferAttribute(varied(size), size));
  }
  const mesh = new THREE.Mesh(geometry, material);
  mesh.position.x = x;
  return mesh;
}
