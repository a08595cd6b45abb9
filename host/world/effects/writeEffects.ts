/*
 * Builds the files of the effects in memory, keyed by path, and hands them over for writing
 * together at the end. Sprites, the ring's mesh and motion and the arrow's mesh come first, since
 * effects share them. Then each entry of EFFECTS gets an effect file that refers to its parts by
 * path, with a particle file if it has emitters and a texture for each paint of its rings.
 */
import * as THREE from 'three';
import { QQ_BLEND_OP } from '../../../src/loaders/convertQadexBlendOp';
import { QQ_BLEND } from '../../../src/loaders/convertQadexBlendType';
import type { EffectAnimation } from '../../../src/loaders/EffectData';
import { encodeEffect } from '../formats/encodeEffect';
import { encodeMesh } from '../formats/encodeMesh';
import { encodeMotion } from '../formats/encodeMotion';
import { encodeParticles } from '../formats/encodeParticles';
import { encodeTexture, type Pixels } from '../formats/encodeTexture';
import { PALETTE, type Paint, rampColour } from '../palette';
import { PAINT_BOX_PATH } from '../pictures/paintBox';
import { blob } from '../shapes/blob';
import type { WorldFiles } from '../shapes/ModelMaker';
import { tube } from '../shapes/tube';
import { writeFiles } from '../writeFiles';
import { EFFECTS } from './EFFECTS';
import { emitter } from './emitter';
import { ringMesh, ringMotion } from './ringWave';
import { SPRITES, type Sprite, spritePath } from './sprites';

const FOLDER = '3DDATA/EFFECT';
const RING_SECONDS = 0.8;

/**
 * Spread into each particle and animation entry. The copy is shallow, so they share this one
 * quaternion, and turning it in place would turn them all.
 */
const part = { name: '', uid: '', stbIndex: 0, rotation: new THREE.Quaternion(), linkRoot: true };
const NO_MOTION = { enabled: false, path: 'NULL', loopCount: 0, index: 0 };

/** Writes the effects of blows, spells and places, and the sprites that they are made of. */
export async function writeEffects(folder: string): Promise<void> {
  const files: WorldFiles = new Map();
  for (const sprite of Object.keys(SPRITES) as Sprite[]) {
    files.set(spritePath(sprite), encodeTexture(SPRITES[sprite](), 'RGBA', { mipmaps: false }));
  }
  files.set(`${FOLDER}/MESH/RING.QMS`, encodeMesh(ringMesh()));
  files.set(`${FOLDER}/MESH/RING.QMO`, encodeMotion(ringMotion(RING_SECONDS)));
  files.set(`${FOLDER}/MESH/ARROW.QMS`, encodeMesh(arrow().toMesh()));

  for (const [name, { emitters, rings = [], arrow: flies }] of Object.entries(EFFECTS)) {
    const particlePath = `${FOLDER}/PARTICLE/${name}.PTL`;
    // Without emitters no particle file is made, and the particles list below stays empty to
    // match, so that the effect names no missing file.
    if (emitters.length) files.set(particlePath, encodeParticles({ emitters: emitters.map(emitter) }));
    const placed = { ...part, animation: NO_MOTION, position: new THREE.Vector3(), delay: 0 };
    const effect = {
      name,
      soundEnabled: false,
      soundPath: '',
      soundLoopCount: 0,
      particles: emitters.length ? [{ ...placed, particlePath }] : [],
      animations: rings.map(({ paint, height, delay = 0 }): EffectAnimation => {
        // Rings of one paint share a texture: a second one sets the same path to the same picture
        // again.
        const texturePath = `${FOLDER}/SPRITE/RING_${paint.toUpperCase()}.DDS`;
        files.set(texturePath, encodeTexture(glowingBand(paint), 'RGBA', { mipmaps: false }));
        // The order of the spreads counts: SHINING brings a null animationPath from SOLID, and
        // RING must come later to put the ring's motion in.
        return { ...placed, ...SHINING, ...RING, texturePath, position: new THREE.Vector3(0, 0, height), delay };
      }),
    };
    if (flies)
      effect.animations.push({
        ...placed,
        ...SOLID,
        meshPath: `${FOLDER}/MESH/ARROW.QMS`,
        texturePath: PAINT_BOX_PATH,
      });
    files.set(`${FOLDER}/${name}.EFT`, encodeEffect(effect));
  }
  await writeFiles(folder, files);
}

const RING = { meshPath: `${FOLDER}/MESH/RING.QMS`, animationPath: `${FOLDER}/MESH/RING.QMO` };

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
 * Adds its light to what is behind it, and leaves the depth buffer alone so that it hides nothing
 * drawn later.
 */
const SHINING = { ...SOLID, alphaEnabled: true, depthWriteEnabled: false, blendDst: QQ_BLEND.ONE };

/** Light across a band: brightest near its inner edge. */
function glowingBand(paint: Paint): Pixels {
  const size = 32;
  const data = new Uint8ClampedArray(size * size * 4);
  for (let y = 0; y < size; y++) {
    const across = (y + 0.5) / size;
    // The power 0.6 moves the peak towards the first rows: the sine is 1 where across is about
    // 0.31, near row 10 of 32.
    const light = Math.sin(Math.PI * across ** 0.6) ** 1.5;
    for (let x = 0; x < size; x++)
      data.set([...rampColour(PALETTE[paint], 0.5 + 0.5 * light), 255 * light], (y * size + x) * 4);
  }
  return { width: size, height: size, data };
}

/** Flies to +x. */
function arrow() {
  const shaft = tube(
    [
      { at: [-0.4, 0, 0], width: 0.007 },
      { at: [0.32, 0, 0], width: 0.007 },
    ],
    { sides: 5, paint: 'ash' },
  );
  // Starts at 0.3, inside the shaft that ends at 0.32, so that no gap shows between them.
  const head = tube(
    [
      { at: [0.3, 0, 0], width: 0.02, depth: 0.008 },
      { at: [0.42, 0, 0], width: 0.002, depth: 0.002 },
    ],
    { sides: 5, paint: 'steel' },
  );
  // Three copies of one feather, a third of a turn apart.
  const feathers = [0, 1, 2].map((i) =>
    blob([-0.34, 0, 0.022], [0.07, 0.003, 0.02], { sides: 6, rows: 4, paint: 'ember' }).turn((i * 2 * Math.PI) / 3),
  );
  return shaft.add(head, ...feathers).light();
}
