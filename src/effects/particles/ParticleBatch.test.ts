/*
 * Holds the batched drawing of particles against the drawing of each as a mesh of its own: both
 * emitters get the same numbers, and corners and texture coordinates must agree. `emitterOf` stubs
 * the app check to choose the path, lets a first update settle it, then fills in the particles and
 * updates again so that their numbers reach the buffers. A second test covers blending that needs
 * sorting, more particles than fit, and quads without height.
 */
import * as THREE from 'three';
import { beforeEach, expect, test, vi } from 'vitest';
import { QQ_BLEND_OP } from '../../loaders/effects/convertQadexBlendOp';
import { QQ_BLEND } from '../../loaders/effects/convertQadexBlendType';
import { ALIGN_TYPE } from '../../loaders/effects/ParticleSystemData';
import '../EffectManager';
import { emitterRecord, stubEffectServices } from '../testing/effectFiles';
import { ParticleBatch } from './ParticleBatch';
import { VALUE } from './values';

const { ONE, SRC_ALPHA, INV_SRC_ALPHA } = QQ_BLEND;

beforeEach(() => {
  stubEffectServices();
  camera.quaternion.setFromEuler(new THREE.Euler(1.1, 0, 0.7, 'ZXY'));
});

/** Its particles are all different. */
function emitterOf(isApp: boolean, count: number, alignType: number = ALIGN_TYPE.BILLBOARD, blendDst: number = ONE) {
  vi.stubGlobal('AndroidShell', { isNativeApp: () => isApp });
  const emitter = EffectManager._createEmitter(
    emitterRecord({ blendSrc: SRC_ALPHA, blendDst, blendOp: QQ_BLEND_OP.ADD }),
  );
  Object.assign(emitter, { alignType, spriteCols: 2, spriteRows: 2 });
  // The first update decides `_batch`, so it must come before any particle is made: one made
  // earlier would get a mesh of its own.
  emitter.update(0);
  for (let i = 0; i < count; i++) {
    const { values } = emitter.createParticle();
    values.set([i, 2, -i], VALUE.X);
    values[VALUE.WIDTH] = 1 + i;
    values[VALUE.ROTATION] = (25 * i) % 360;
    values[VALUE.TEXTURE_INDEX] = i % 4;
  }
  emitter.update(0);
  emitter.rootObj.updateMatrixWorld();
  return emitter;
}

test.each(Object.entries(ALIGN_TYPE))('%s: each corner is where the particle by itself has it', (_, alignType) => {
  const { position, uv } = emitterOf(true, 20, alignType)._batch!.geometry.attributes;
  emitterOf(false, 20, alignType).particles.forEach(({ mesh }, i) => {
    const plane = mesh!.geometry.attributes;
    const { uvScale, uvOffset } = mesh!.material.uniforms;
    for (let k = 0; k < 4; k++) {
      const single = new THREE.Vector3().fromBufferAttribute(plane.position, k).applyMatrix4(mesh!.matrixWorld);
      // Particle i has the vertices 4i to 4i + 3, as long as none before it is skipped for lack of
      // size. The tolerance leaves room for the batch's 32-bit floats.
      expect(new THREE.Vector3().fromBufferAttribute(position, 4 * i + k).distanceTo(single)).toBeLessThan(1e-4);
      const cell = new THREE.Vector2(plane.uv.getX(k), plane.uv.getY(k)).multiply(uvScale.value).add(uvOffset.value);
      expect([uv.getX(4 * i + k), uv.getY(4 * i + k)]).toEqual(cell.toArray());
    }
  });
});

test('smoke is not batched; a batch draws what its indices can number, and nothing when empty', () => {
  expect(emitterOf(true, 1, ALIGN_TYPE.BILLBOARD, INV_SRC_ALPHA)._batch).toBeNull();
  const emitter = emitterOf(true, ParticleBatch.MAX_QUADS + 1);
  const { geometry, mesh } = emitter._batch!;
  expect(geometry.drawRange.count).toBe(6 * ParticleBatch.MAX_QUADS);
  // `_write` skips quads without height, so the count falls to 0 and the mesh is hidden.
  for (const { values } of emitter.particles) values[VALUE.HEIGHT] = 0;
  emitter.update(0);
  expect(mesh.visible).toBe(false);
});
