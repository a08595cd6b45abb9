import * as THREE from 'three';
import { ObjectAnimator } from '../../animators/ObjectAnimator';
import { config } from '../../config';
import { DRAW_ORDER } from '../../constants/drawOrder';
import type { Effect } from '../../effects/Effect';
import { keepEffect } from '../../effects/keepEffect';
import { AnimationData } from '../../loaders/models/AnimationData';
import { Mesh, type MeshGeometry } from '../../loaders/models/Mesh';
import { COLLISION_MODE, ModelList, type ModelMaterial, type ModelPart } from '../../loaders/models/ModelList';
import { insist } from '../../loaders/transfer/insist';
import { mayStillCome } from '../../loaders/transfer/retryPause';
import type { FailureCallback } from '../../loaders/types';
import { createSkinnedMesh } from '../../platform/scene/createSkinnedMesh';
import { LitMaterial } from '../../platform/scene/LitMaterial';
import { Scenery } from '../../platform/scene/Scenery';
import { StillLitMaterial } from '../../platform/scene/stillMaterials';
import { sightUniform } from '../../render/sight';
import { MultiWait } from '../../util/MultiWait';
import { IndexedCache } from '../IndexedCache';
import type { LightmapCell, LightmapManager } from './LightmapManager';

/** Trees that turn brown in autumn; roots and mushrooms in their folder don't. */
const TREE_TEXTURE = /^3ddata[\\/]rerivu[\\/]tree[\\/]rerivutree/i;

/** Of what gives light itself, at any hour. */
const OWN_LIGHT = { value: new THREE.Color(1, 1, 1) };

/**
 * Builds a list's models for the scene. All models of the list share its geometries and materials, which live as long
 * as the manager; only what has baked light has a material of its own.
 */
export class ModelListManager {
  readonly data: ModelList;
  /** By mesh number; null for one that has failed, until a later try brings it. */
  readonly meshes = new IndexedCache<MeshGeometry | null>((meshIdx, done) => {
    const path = this.data.meshes[Number(meshIdx)];
    const missed = (reason: number | Error) => done(null, mayStillCome(reason));
    const wish = { isKept: () => !this.#isDisposed, arrived: done, missed };
    if (path) return insist(wish, (arrived, failed) => Mesh.load(path, arrived, failed));
    console.warn(`[ModelListManager] the list has no mesh ${meshIdx}`);
    done(null);
  });
  readonly materials = new Map<number, LitMaterial>();
  readonly rigidMaterials = new Map<number, LitMaterial>();
  /** It furnishes a zone, and what stands there gives way to the sight of the player. */
  isScenery = false;
  /** Takes the parts that came after their model had been shown without them. */
  lateParts?: THREE.Object3D[];
  #isDisposed = false;

  constructor(data: ModelList) {
    this.data = data;
  }

  static load(path: string, callback: (manager: ModelListManager) => void, errorCallback?: FailureCallback): void {
    ModelList.load(path, (data) => callback(new ModelListManager(data)), errorCallback);
  }

  /**
   * Builds a model whose parts stand by themselves. Its root comes at once, hidden until every part is there; only then
   * the callback hears of it. A part without a mesh stays empty until that comes.
   */
  createForStatic(
    modelIdx: number,
    lightmap?: LightmapManager | null,
    /** The object's number in the lightmap. */
    lmIdx = 0,
    callback?: () => void,
    /** Answers what a part wears in the place of its own material, whenever it comes. */
    paint = (material: THREE.Material) => material,
  ): THREE.Object3D {
    const root = new THREE.Object3D();
    root.visible = false;
    const model = this.data.models[modelIdx];
    if (!model) {
      console.warn(`[ModelListManager] createForStatic: no model at index ${modelIdx}, skipping`);
      callback?.();
      return root;
    }

    const nodes: THREE.Object3D[] = [];
    const allParts = new MultiWait();
    model.parts.forEach((part, i) => {
      const done = allParts.one();
      const lit = () => paint(this.#createStaticMaterial(part.materialIdx, lightmap?.getDataForPart(lmIdx, i)));
      let material = lit();
      let mesh: THREE.Mesh | null = null;
      lightmap?.whenLate(() => {
        material = lit();
        if (mesh) mesh.material = material;
      });
      this._createMesh(part.meshIdx, (geometry) => {
        mesh = geometry && createPart(part, geometry, material);
        if (nodes[i]) {
          if (!mesh) return;
          addLate(mesh, nodes[i], root);
          this.lateParts?.push(mesh);
          return;
        }
        nodes[i] = placePart(part, mesh ?? new THREE.Object3D(), root);
        done();
      });
    });
    allParts.wait(() => {
      this.#addEffects(modelIdx, nodes, root);
      model.parts.forEach(({ parent = 0 }, i) => {
        // A damaged list may hang parts on each other in a ring.
        const hanger = parent <= i ? nodes[parent - 1] : undefined;
        (hanger ?? root).add(nodes[i]);
      });
      root.visible = true;
      callback?.();
    });
    return root;
  }

  /** Hangs a model's parts under a node, each when its mesh has come; the skeleton places them. */
  createForSkinned(modelIdx: number, skel: THREE.Skeleton, parentObj: THREE.Object3D): void {
    for (const part of this.data.models[modelIdx]?.parts ?? []) {
      const material = this._createMaterial(part.materialIdx);
      this._createMesh(part.meshIdx, (geometry) => {
        if (!geometry) return;
        if (geometry.hasAttribute('skinWeight')) parentObj.add(createSkinnedMesh(geometry, material, skel));
        else this._attachRigidPart(part, geometry, skel, parentObj);
      });
    }
  }

  /** Hangs a part that no weights tie to the skeleton on a single bone. */
  _attachRigidPart(
    { materialIdx, boneIndex }: ModelPart,
    geometry: THREE.BufferGeometry,
    skel: THREE.Skeleton,
    parentObj: THREE.Object3D,
  ): void {
    const mesh = new THREE.Mesh(geometry, this._createRigidMaterial(materialIdx));
    const bone = skel.bones[boneIndex ?? 0];
    const rest = skel.boneInverses[0];
    if (bone && boneIndex === undefined && rest) {
      // Modelled where it stands in the body at rest, not in the bone's own space.
      mesh.matrixAutoUpdate = false;
      mesh.matrix.copy(rest);
    }
    (bone ?? parentObj).add(mesh);
  }

  /** Calls back within the call when the mesh is there; with null when it can't be had, and again should it still come. */
  _createMesh(meshIdx: number, callback: (geometry: MeshGeometry | null) => void): void {
    this.meshes.get(String(meshIdx), callback);
  }

  /** Its map is gone: what is still missing is asked for no more. */
  dispose(): void {
    this.#isDisposed = true;
  }

  /** The one that everybody draws with; whoever changes it changes them all. */
  _createMaterial(materialIdx: number): LitMaterial {
    let material = this.materials.get(materialIdx);
    if (!material) {
      const source = this.data.materials[materialIdx];
      material = this.isScenery ? new StillLitMaterial() : new LitMaterial();
      if (source) {
        material.map = TextureManager.load(source.texturePath);
        applySurface(material, source);
        applyAlpha(material, source, 255);
      }
      this.materials.set(materialIdx, material);
    }
    return material;
  }

  /** The same for meshes without a skeleton: one material for both kinds would be set up anew at each draw. */
  _createRigidMaterial(materialIdx: number): LitMaterial {
    let material = this.rigidMaterials.get(materialIdx);
    if (!material) {
      material = this._createMaterial(materialIdx).clone();
      this.rigidMaterials.set(materialIdx, material);
    }
    return material;
  }

  _createMaterialWithLightmap(materialIdx: number, lmData: LightmapCell): THREE.ShaderMaterial {
    const source = this.data.materials[materialIdx];
    const isTree = TREE_TEXTURE.test(source.texturePath);
    const material = ShaderManager.get(isTree ? 'staticobj_tree' : 'staticobj')!.clone();
    material.uniforms = {
      texture1: { value: TextureManager.load(source.texturePath) },
      texture2: { value: lmData.texture },
      ...cellUniforms(lmData),
    };
    if (isTree) material.uniforms.autumn = WorldEnv.autumnTreeUniform;
    if (source.glowType !== 0) material.uniforms.worldTint = OWN_LIGHT;
    applySurface(material, source);
    applyAlpha(material, source, 256);
    return material;
  }

  /** Shows the baked light alone. */
  _createMaterialLMOnly(materialIdx: number, lmData: LightmapCell): THREE.ShaderMaterial {
    const material = ShaderManager.get('staticobj_lmonly')!.clone();
    material.uniforms = { texture1: { value: lmData.texture }, ...cellUniforms(lmData) };
    applySurface(material, this.data.materials[materialIdx]);
    return material;
  }

  #createStaticMaterial(materialIdx: number, lmData?: LightmapCell | null): THREE.Material {
    if (!lmData || !this.data.materials[materialIdx]) return this._createMaterial(materialIdx);
    if (config.lmonly) return this._createMaterialLMOnly(materialIdx, lmData);
    return this._createMaterialWithLightmap(materialIdx, lmData);
  }

  #addEffects(modelIdx: number, nodes: readonly THREE.Object3D[], root: THREE.Object3D): void {
    for (const { effectIdx, parent = 0, position, rotation, scale } of this.data.models[modelIdx]!.effects) {
      const path = this.data.effects[effectIdx];
      if (path === undefined) console.warn(`Warning, model effect had invalid effectIdx ${effectIdx}`);
      // A bare name stands for no file.
      if (!path?.includes('.')) continue;
      const show = (effect: Effect) => {
        // What leaves the effect's own root behind begins there all the same.
        for (const node of [effect.rootObj, effect.rootObj2]) {
          place(node, { position, rotation, scale });
          node.collisionMode = COLLISION_MODE.NONE;
          node.rayCollisionSkip = true;
          (nodes[parent - 1] ?? root).add(node);
        }
        root.__effects ??= [];
        root.__effects.push(effect);
        if (!root.__released) effect.play();
      };
      keepEffect(
        (answer) => EffectManager.loadEffect(path, answer),
        () => !root.__released,
        show,
      );
    }
  }
}

function createPart(part: ModelPart, geometry: THREE.BufferGeometry, material: THREE.Material): THREE.Mesh {
  const mesh = new THREE.Mesh(geometry, material);
  mesh.collisionMode = part.collisionMode;
  if (isSheet(geometry, material)) mesh.renderOrder = DRAW_ORDER.SHEET;
  return mesh;
}

/** Hangs a mesh into its empty part. The model may have been measured without it, and its place worked out for good. */
function addLate(mesh: THREE.Mesh, node: THREE.Object3D, root: THREE.Object3D): void {
  // Or nothing would tell that its place in the world is still to be worked out.
  mesh.updateMatrix();
  mesh.matrixAutoUpdate = false;
  node.add(mesh);
  root.__colBounds = undefined;
  if (root.__stillIn && root.parent instanceof Scenery) root.parent.settle(root);
  else root.updateWorldMatrix(false, true);
}

function placePart(part: ModelPart, node: THREE.Object3D, root: THREE.Object3D): THREE.Object3D {
  place(node, part);
  if (part.animPath) {
    // Said at once: the chunk may be merged before the motion comes.
    node.__tbAnimated = true;
    AnimationData.load(part.animPath, (motion) => {
      const animator = new ObjectAnimator(node, motion);
      root.__animators ??= [];
      root.__animators.push(animator);
      if (!root.__released) animator.play();
    });
  } else {
    node.updateMatrix();
    node.matrixAutoUpdate = false;
  }
  return node;
}

function isSheet(geometry: THREE.BufferGeometry, { transparent, depthWrite }: THREE.Material): boolean {
  if (!transparent || depthWrite) return false;
  if (!geometry.boundingBox) geometry.computeBoundingBox();
  return geometry.boundingBox?.min.z === geometry.boundingBox?.max.z;
}

function place(node: THREE.Object3D, { position, rotation, scale }: Partial<ModelPart>): void {
  if (position) node.position.copy(position);
  if (rotation) node.quaternion.copy(rotation);
  if (scale) node.scale.copy(scale);
}

function applySurface(material: THREE.Material, source: ModelMaterial): void {
  if (source.twoSided) material.side = THREE.DoubleSide;
  material.opacity = source.alpha;
  material.depthTest = source.depthTestEnabled;
  material.depthWrite = source.depthWriteEnabled;
}

function applyAlpha(material: THREE.Material, source: ModelMaterial, fullAlpha: number): void {
  if (!source.alphaEnabled) return;
  material.transparent = true;
  if (source.alphaTestEnabled) material.alphaTest = source.alphaRef / fullAlpha;
}

/** Which part of the lightmap belongs to the object, the light of the hour, and where the player is looked for. */
function cellUniforms({ objectsPerRow, objectIndex }: LightmapCell): Record<string, THREE.IUniform> {
  const size = 1 / objectsPerRow;
  const column = objectIndex % objectsPerRow;
  const row = Math.floor(objectIndex / objectsPerRow);
  return {
    vLmOffset: { value: new THREE.Vector2(column * size, row * size) },
    vLmScale: { value: new THREE.Vector2(size, size) },
    worldTint: WorldEnv.worldTintUniform,
    sight: sightUniform,
  };
}

declare global {
  var ModelListManager: typeof import('./ModelListManager').ModelListManager;
}
globalThis.ModelListManager = ModelListManager;
