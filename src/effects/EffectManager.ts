/*
 * Builds an effect in nested loads: a table row gives a path, the path gives the effect's data,
 * and each entry of the data becomes a part that fetches its own files. A part exists, and is hung
 * into the effect, without waiting for those files; its content is added as they come. Completion
 * travels upward through two levels of `MultiWait`, from a part's files to the part and from the
 * parts to the effect. A particle or mesh file that fails also reports completion, so the rest of
 * the effect is still delivered, while its reason goes up separately through `missed`.
 */
import * as THREE from 'three';
import { GeometryAnimator } from '../animators/GeometryAnimator';
import { ObjectAnimator } from '../animators/ObjectAnimator';
import { config } from '../config';
import { EFFECT_FILE } from '../loaders/columns';
import { applyBlending, type BlendCodes } from '../loaders/effects/applyBlending';
import { type EffectAnimation, EffectData, type EffectParticle } from '../loaders/effects/EffectData';
import { type Emitter, ParticleSystemData } from '../loaders/effects/ParticleSystemData';
import { AnimationData } from '../loaders/models/AnimationData';
import { Mesh } from '../loaders/models/Mesh';
import { mayStillCome } from '../loaders/transfer/retryPause';
import { MultiWait } from '../util/MultiWait';
import { Effect } from './Effect';
import type { EffectPart } from './EffectPart';
import { MeshPart } from './MeshPart';
import { ParticlePart } from './ParticlePart';
import { ParticleEmitter } from './particles/ParticleEmitter';
import { createTimeline } from './particles/timeline';

/** With `lack`, the reason why something of it is missing that may still come. */
export type EffectCallback = (effect: Effect | null, lack?: number | Error) => void;
type Missed = (reason: number | Error) => void;

const EFFECT_LOAD = { effect: true };

/**
 * Builds effects from their files, and is the one switch that turns them off.
 *
 * Everybody who asks is answered: with null when there is no such effect, when effects are off, or when the effect was
 * disposed of while its files were on their way. A missing part is left out.
 */
export const EffectManager = {
  /** Takes a row of the effect file table, and answers the effect that will be filled. */
  loadEffectByIdx(index: number, callback: EffectCallback): Effect {
    // Made before the table is there, so the caller can place it or dispose of it at once. The
    // callback gets this same object; if the answer is null, it stays without parts.
    const effect = new Effect();
    GDM.get('file_effect', (table) => {
      // An index outside the table, such as -1 or `rowCount` itself, gives the same empty path as
      // a row without a file, and so null.
      const path = index >= 0 && index < table.rowCount ? table.item(index, EFFECT_FILE.PATH) : '';
      if (path) EffectManager.loadEffect(path, callback, effect);
      else callback(null);
    });
    return effect;
  },

  loadEffect(path: string, callback: EffectCallback, effect = new Effect()): void {
    if (config.noeffects || !Settings.get('showEffects')) {
      callback(null);
      return;
    }
    let lack: number | Error | undefined;
    // Keeps the first reason that may still come. A failure for good leaves `lack` undefined, so
    // the caller can tell whether asking again makes sense.
    const missed = (reason: number | Error) => {
      if (mayStillCome(reason)) lack ??= reason;
    };
    const fill = (data: EffectData) => {
      effect.path = path;
      effect.rootObj.name = `${data.name}.rootObj`;
      effect.rootObj2.name = `${data.name}.rootObj2`;
      if (data.soundEnabled && data.soundPath) {
        effect.soundPath = data.soundPath;
        effect.soundLoopCount = data.soundLoopCount;
      }
      const allParts = new MultiWait();
      // Reads `part.rootObj` only after the part was placed: with a motion, `placePart` has put a
      // carrier there. If the earlier node were hung instead, the motion would move a carrier
      // outside the scene.
      const hang = (part: EffectPart, linkRoot: boolean) =>
        (linkRoot ? effect.rootObj : effect.rootObj2).add(part.rootObj);
      for (const entry of data.particles) {
        const part = EffectManager._createParticleEffect(entry, allParts.one(), missed);
        hang(part, entry.linkRoot);
        effect.particleEffects.push(part);
      }
      for (const entry of data.animations) {
        const part = EffectManager._createMeshAnimation(entry, allParts.one(), missed);
        hang(part, entry.linkRoot);
        effect.animations.push(part);
      }
      // By now each part has reported, so `lack` is final. Disposal is looked up this late because
      // the owner may do it during any of the loads.
      allParts.wait(() => (effect.isDisposed ? callback(null) : callback(effect, lack)));
    };
    // Without the effect's own file there is nothing to fill. `missed` runs first, so that `lack`
    // is set before it is handed on.
    EffectData.load(path, fill, (reason) => {
      missed(reason);
      callback(null, lack);
    });
  },

  _createParticleEffect(entry: EffectParticle, callback: () => void, missed?: Missed): ParticlePart {
    const files = new MultiWait();
    const part = EffectManager._loadParticleEffect(entry.particlePath, files.one(), missed);
    // Has to come before `files.wait`, because it may add the motion's file to those that are
    // waited for.
    placePart(part, entry, files);
    files.wait(callback);
    return part;
  },

  _createMeshAnimation(entry: EffectAnimation, callback: () => void, missed?: Missed): MeshPart {
    const files = new MultiWait();
    const part = EffectManager._loadMeshAnimation(entry, files.one(), missed);
    placePart(part, entry, files);
    files.wait(callback);
    return part;
  },

  // Returns an empty part at once; `fill` adds the emitters to that same object later.
  _loadParticleEffect(path: string, callback: () => void, missed?: Missed): ParticlePart {
    const part = new ParticlePart();
    part.path = path;
    const fill = ({ emitters }: ParticleSystemData) => {
      for (const record of emitters) {
        const emitter = EffectManager._createEmitter(record);
        part.emitters.push(emitter);
        part.content.add(emitter.rootObj);
      }
      callback();
    };
    const giveUp = (reason: number) => {
      // A stopped part doesn't count as live, so the effect needn't sit out this part's delay
      // before it can finish. `rewind` leaves it stopped too, as it has no emitters.
      part.pause();
      missed?.(reason);
      callback();
    };
    ParticleSystemData.load(path, fill, giveUp);
    return part;
  },

  _loadMeshAnimation(entry: EffectAnimation, callback: () => void, missed?: Missed): MeshPart {
    const part = new MeshPart();
    part.name = entry.name;
    // Made before the mesh is asked for, because `MeshPart.dispose` frees the material even when
    // no mesh ever came.
    part.material = createMeshMaterial(entry);
    const fill = (geometry: THREE.BufferGeometry) => {
      part.mesh = new THREE.Mesh(geometry, part.material);
      part.content.add(part.mesh);
      // Without a motion the part is complete here; otherwise the callback waits for the motion,
      // which needs this geometry to work on.
      if (!entry.animationPath) {
        callback();
        return;
      }
      AnimationData.load(entry.animationPath, (motion) => {
        part.meshAnimation = new GeometryAnimator(geometry, motion);
        // Must be set before the part starts: `begin` notes the passes then, and `rewind` restores
        // them for the next run.
        part.meshAnimation.loop = entry.loopCount;
        callback();
      });
    };
    const giveUp = (reason: number) => {
      // Without this the part would go on playing with nothing to show, since a mesh part's `run`
      // never ends it, and the effect would never emit `finish`.
      part.pause();
      missed?.(reason);
      callback();
    };
    // Asks for a copy because the motion reshapes the geometry and `dispose` frees it; with a
    // shared one, other parts showing the same mesh would suffer both.
    Mesh.loadCopy(entry.meshPath, fill, giveUp, EFFECT_LOAD);
    return part;
  },

  _createEmitter(record: Emitter): ParticleEmitter {
    const emitter = new ParticleEmitter();
    emitter.alignType = record.alignType;
    emitter.coordType = record.coordType;
    emitter.emitRate = record.emitRate;
    emitter.emitRadius = record.emitRadius;
    emitter.gravity = record.gravity;
    emitter.lifeTime = record.lifeTime;
    emitter.loopCount = record.loopCount;
    emitter.particleCount = record.particleCount;
    // Some files say 0 for a texture that is no sheet.
    emitter.spriteCols = record.spriteCols || 1;
    // Sprite cells are found by dividing by columns and rows, so a 0 would give an infinite scale.
    emitter.spriteRows = record.spriteRows || 1;
    emitter.texture = TextureManager.load(record.texturePath);
    emitter.material = copyBlended('particle', record, {
      texture1: { value: null },
      uvScale: { value: new THREE.Vector2(1, 1) },
      uvOffset: { value: new THREE.Vector2(0, 0) },
      vColor: { value: new THREE.Color(0, 0, 0) },
      vAlpha: { value: 1 },
    });
    emitter.events = createTimeline(record.events);
    return emitter;
  },
};

/** Gives a part its entry's place and delay, and the motion that carries it, if it has one. */
function placePart(
  part: EffectPart,
  { position, rotation, delay, animation }: EffectParticle | EffectAnimation,
  files: MultiWait,
): void {
  // Files count in milliseconds, parts in seconds: 1500 becomes 1.5. `startDelay` is counted down
  // in a run, and `fullDelay` refills it on `rewind`.
  part.startDelay = part.fullDelay = delay / 1000;
  const node = part.rootObj;
  node.position.copy(position);
  node.quaternion.copy(rotation);
  if (!animation.enabled) return;
  // The part has its place within the motion's frame.
  const carrier = new THREE.Object3D().add(node);
  // The old top node becomes the content node. Emitters or a mesh that were added before this
  // point therefore hang in the same place as those added later.
  part.subRootObj = node;
  part.rootObj = carrier;
  const arrived = files.one();
  AnimationData.load(animation.path, (motion) => {
    part.animation = new ObjectAnimator(carrier, motion);
    part.animation.loop = animation.loopCount;
    arrived();
  });
}

function createMeshMaterial(entry: EffectAnimation): THREE.ShaderMaterial {
  const material = copyBlended('partmesh', entry, { texture1: { value: TextureManager.load(entry.texturePath) } });
  material.transparent = true;
  material.depthTest = entry.depthTestEnabled;
  material.depthWrite = entry.depthWriteEnabled;
  if (entry.twoSideEnabled) material.side = THREE.DoubleSide;
  // Takes both flags. Otherwise three's default of 0 stays, which discards nothing.
  if (entry.alphaEnabled && entry.alphaTestEnabled) material.alphaTest = 0.5;
  return material;
}

/** A copy of one of the game's materials that mixes with the picture as a file wants it. */
function copyBlended(name: string, codes: BlendCodes, uniforms: Record<string, THREE.IUniform>): THREE.ShaderMaterial {
  // A clone, so that one entry's blending and uniforms don't reach the game's shared material. The
  // name must be a known one, as the result isn't checked.
  const material = ShaderManager.get(name)!.clone();
  // Replaces the whole set instead of merging, so the caller has to pass each uniform that the
  // shader reads.
  material.uniforms = uniforms;
  applyBlending(material, codes);
  return material;
}

declare global {
  var EffectManager: typeof import('./EffectManager').EffectManager;
}
// `SpareEffects` uses this global name without an import, so this module must have run before its
// first loan.
globalThis.EffectManager = EffectManager;
