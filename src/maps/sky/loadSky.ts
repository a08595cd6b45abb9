import * as THREE from 'three';
import { SKY_TABLE } from '../../loaders/columns';
import { Mesh, type MeshGeometry } from '../../loaders/models/Mesh';
import { insist } from '../../loaders/transfer/insist';

/** Counts the calls: of two zones that load at once, the later one has the sky. */
let calls = 0;

/** Puts up a sky by its row of the sky table, in place of the one that is there. */
export function loadSky(row: readonly string[]): void {
  putUpSky(row[SKY_TABLE.MESH], row[SKY_TABLE.DAY_TEXTURE], row[SKY_TABLE.NIGHT_TEXTURE]);
}

/** The same by its files. Without a mesh there is no sky. */
export function putUpSky(meshPath: string, dayTexture: string, nightTexture: string): void {
  const call = ++calls;
  if (skyObject) {
    const { geometry, material } = skyObject as THREE.Mesh<THREE.BufferGeometry, THREE.Material>;
    skyScene.remove(skyObject);
    geometry.dispose();
    material.dispose();
    globalThis.skyObject = undefined;
  }
  if (!meshPath) return;
  const arrived = (geometry: MeshGeometry) => {
    const material = ShaderManager.get('skydome')!.clone();
    material.uniforms = {
      texture1: { value: TextureManager.load(dayTexture) },
      texture2: { value: TextureManager.load(nightTexture) },
      blendRatio: WorldEnv.skyBlendUniform,
      skyTint: WorldEnv.skyTintUniform,
    };
    const dome = new THREE.Mesh(geometry, material);
    globalThis.skyObject = dome;
    skyScene.add(dome);
  };
  insist({ isWanted: () => call === calls, arrived }, (done, failed) => Mesh.load(meshPath, done, failed));
}
