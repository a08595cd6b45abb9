/*
 * Turns the plans into encoded files, gathered in one map from path to content. Sprites, the
 * shared ring and the solid meshes come first; then each effect adds its particles, its ring
 * textures and the effect file that refers to all of these by path. The constants below the
 * function are read only when it runs, so it can't be called before this module has finished
 * loading.
 */
import * as THREE from 'three';
import { QQ_BLEND_OP } from '#src/loaders/effects/convertQadexBlendOp';
import { QQ_BLEND } from '#src/loaders/effects/convertQadexBlendType';
import type { EffectAnimation } from '#src/loaders/effects/EffectData';
import { encodeEffect } from '../formats/effects/encodeEffect';
import { encodeParticles } from '../formats/effects/encodeParticles';
import { encodeMesh } from '../formats/models/encodeMesh';
import { encodeMotion } from '../formats/models/encodeMotion';
import { encodeTexture, type Pixels } from '../formats/textures/encodeTexture';
import { PALETTE, type Paint, rampColour } from '../palette';
import { PAINT_BOX_PATH } from '../pictures/paintBox';
import type { WorldFiles } from '../shapes/ModelMaker';
import { soundPath } from '../sounds/paths';
import { EFFECT_MESHES } from './EFFECT_MESHES';
import { EFFECTS } from './EFFECTS';
import { emitter } from './emitter';
import { ringMesh, ringMotion } from './ringWave';
import { SPRITES, type Sprite, spritePath } from './sprites';

const FOLDER = '3DDATA/EFFECT';
const RING_SECONDS = 0.8;
const meshPath = (name: string) => `${FOLDER}/MESH/${name}.QMS`;
const motionPath = (name: string) => `${FOLDER}/MESH/${name}.QMO`;

/**
 * Spread into every part, so all of them share this one quaternion; turning it in place would turn
 * them all.
 */
const part = { name: '', uid: '', stbIndex: 0, rotation: new THREE.Quaternion(), linkRoot: true };
const NO_MOTION = { enabled: false, path: 'NULL', loopCount: 0, index: 0 };

/** The effects of blows, spells and places, and the sprites that they are made of. */
export function effectFiles(): WorldFiles {
  const files: WorldFiles = new Map();
  for (const sprite of Object.keys(SPRITES) as Sprite[]) {
    files.set(spritePath(sprite), encodeTexture(SPRITES[sprite](), 'RGBA', { mipmaps: false }));
  }
  files.set(RING.meshPath, encodeMesh(ringMesh()));
  files.set(RING.animationPath, encodeMotion(ringMotion(RING_SECONDS)));
  for (const [name, { shape, motion }] of Object.entries(EFFECT_MESHES)) {
    files.set(meshPath(name), encodeMesh(shape().toMesh()));
    if (motion) files.set(motionPath(name), encodeMotion(motion()));
  }

  for (const [name, { emitters, rings = [], mesh, sound }] of Object.entries(EFFECTS)) {
    const particlePath = `${FOLDER}/PARTICLE/${name}.PTL`;
    // The same test decides whether the effect lists particles, so it never names a file that
    // wasn't written.
    if (emitters.length) files.set(particlePath, encodeParticles({ emitters: emitters.map(emitter) }));
    const placed = { ...part, animation: NO_MOTION, position: new THREE.Vector3(), delay: 0 };
    const effect = {
      name,
      soundEnabled: sound !== undefined,
      soundPath: sound ? soundPath(sound) : '',
      soundLoopCount: 0,
      particles: emitters.length ? [{ ...placed, particlePath }] : [],
      animations: rings.map(({ paint, height, delay = 0, loops: loopCount = 1 }): EffectAnimation => {
        // Named by paint alone: the three frost rings of RING write the same texture to the same
        // path, and the map keeps one.
        const texturePath = `${FOLDER}/SPRITE/RING_${paint.toUpperCase()}.DDS`;
        files.set(texturePath, encodeTexture(glowingBand(paint), 'RGBA', { mipmaps: false }));
        return {
          ...placed,
          ...SHINING,
          ...RING,
          texturePath,
          position: new THREE.Vector3(0, 0, height),
          delay,
          loopCount,
        };
      }),
    };
    if (mesh) {
      // Only a mesh with a motion had a motion file written above, so the others must not point to
      // one.
      const animation = EFFECT_MESHES[mesh].motion
        ? { ...NO_MOTION, enabled: true, path: motionPath(mesh) }
        : NO_MOTION;
      const look = { meshPath: meshPath(mesh), texturePath: PAINT_BOX_PATH, animation };
      effect.animations.push({ ...placed, ...SOLID, ...look });
    }
    files.set(`${FOLDER}/${name}.EFT`, encodeEffect(effect));
  }
  return files;
}

const RING = { meshPath: meshPath('RING'), animationPath: motionPath('RING') };

const SOLID = {
  animationPath: null,
  alphaEnabled: false,
  twoSideEnabled: true,
  alphaTestEnabled: false,
  depthTestEnabled: true,
  depthWriteEnabled: true,
  blendSrc: QQ_BLEND.SRC_ALPHA,
  blendDst: QQ_BLEND.INV_SRC_ALPHA,
  blendOp: QQ_BLEND_OP.ADD,
  loopCount: 1,
};
/**
 * Adds its light to what lies behind, and writes no depth, so that a ring doesn't hide what is
 * drawn after it.
 */
const SHINING = { ...SOLID, alphaEnabled: true, depthWriteEnabled: false, blendDst: QQ_BLEND.ONE };

/** Light across a band, brightest near its inner edge. In deep colours: added to a lit ground, pale ones are white. */
function glowingBand(paint: Paint): Pixels {
  const size = 32;
  const data = new Uint8ClampedArray(size * size * 4);
  for (let y = 0; y < size; y++) {
    const across = (y + 0.5) / size;
    // The power of 0.6 moves the peak from the middle to about 0.31 of the way across, near row 10
    // of 32; the outer 1.5 narrows the bright part.
    const light = Math.sin(Math.PI * across ** 0.6) ** 1.5;
    for (let x = 0; x < size; x++)
      data.set([...rampColour(PALETTE[paint], 0.45 * light), 200 * light], (y * size + x) * 4);
  }
  return { width: size, height: size, data };
}
