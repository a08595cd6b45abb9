/*
 * Merges the unmoving, lightmapped parts of a chunk into shared meshes, so that fewer things are
 * drawn. The tree is walked first and its parts are grouped by what their drawing depends on; each
 * group is then cut into portions that 16-bit indices can address. Each portion becomes one mesh
 * in the chunk's own coordinates, and only then are its parts taken out of the drawing. They
 * remain in the tree, where rays still meet them.
 */
import * as THREE from 'three';
import { config } from '../../config';
import { COLLISION_MODE } from '../../loaders/models/ModelList';
import { mergeAway } from '../../platform/scene/mergeAway';
import type { Scenery } from '../../platform/scene/Scenery';
import { sightUniform } from '../../render/sight';

/** As many as 16 bits can number. */
const MAX_VERTS = 65535;
/**
 * The chunk's ground (`TER_`) and earlier batches (`BATCH_`) hang beside the placements and are
 * passed over.
 */
const PLACEMENT = /^(DECO|CNST)_/;
/**
 * The first two are worked into the merged coordinates, the textures go into the batch's material.
 * A part that lacks one can't be merged.
 */
const LIGHTMAPPED = ['vLmOffset', 'vLmScale', 'texture1', 'texture2'];
/**
 * Serves both the group key and the copy in `_makeMaterial`: as the parts of a group agree in
 * these, one part's values hold for all.
 */
const RENDER_STATE = ['side', 'transparent', 'alphaTest', 'opacity', 'depthTest', 'depthWrite'] as const;

type Part = THREE.Mesh<THREE.BufferGeometry, THREE.ShaderMaterial>;

interface Item {
  mesh: Part;
  /** Where it stands in its chunk. */
  rel: THREE.Matrix4;
}

/**
 * Both are overwritten for each vertex; nothing may keep them.
 */
const point = new THREE.Vector3();
const lightUv = new THREE.Vector2();

/** Draws the still parts of a chunk as a few large meshes. The parts stay where they are, to be walked on and into. */
export const StaticBatch = {
  MAX_VERTS,

  build({ name, rootObj }: { name: string; rootObj: Scenery }): { merged: number; batches: number } {
    const counts = { merged: 0, batches: 0 };
    if (config.lmonly) return counts;
    const groups = new Map<string, Item[]>();
    // Collecting ends before the first batch is added, because adding changes this very list.
    for (const placement of rootObj.children) {
      if (PLACEMENT.test(placement.name)) collect(placement, new THREE.Matrix4(), groups);
    }
    for (const group of groups.values()) {
      let material: THREE.ShaderMaterial | undefined;
      for (const items of portions(group)) {
        // Made only when a portion comes, and shared by all portions of the group.
        material ??= _makeMaterial(group[0].mesh.material);
        const batch = new THREE.Mesh(mergeGeometries(items), material);
        batch.name = `BATCH_${name}_${counts.batches++}`;
        batch.collisionMode = COLLISION_MODE.NONE;
        // Rays would otherwise meet the same surfaces twice, in the batch and in its parts.
        batch.rayCollisionSkip = batch.__tbBatch = true;
        batch.updateMatrix();
        batch.matrixAutoUpdate = false;
        rootObj.add(batch).settle(batch);
        // Comes last: if merging throws, the parts of this portion are still drawn by themselves.
        for (const { mesh } of items) mergeAway(mesh);
        counts.merged += items.length;
      }
    }
    return counts;
  },
};

/** What hangs on a moving or a hidden part moves or hides with it. */
function collect(node: THREE.Object3D, above: THREE.Matrix4, groups: Map<string, Item[]>): void {
  if (!node.visible || node.__tbAnimated) return;
  // A matrix that was set by hand stays as it is; any other may not have been brought up to date
  // yet.
  if (node.matrixAutoUpdate) node.updateMatrix();
  // Cloned, since the siblings go on from the same `above`. A part at x = 10 in a placement at y =
  // 5 gets (10, 5, 0).
  const rel = above.clone().multiply(node.matrix);
  if (_isCandidate(node)) {
    const key = _groupKey(node.material);
    const group = groups.get(key) ?? [];
    groups.set(key, group);
    group.push({ mesh: node, rel });
  }
  // Also below a node that is no candidate itself, for its children may be.
  for (const child of node.children) collect(child, rel, groups);
}

/**
 * Bones move the vertices of a skinned mesh, so it can't be frozen into a batch. A list of
 * materials has no `uniforms` and is refused further down.
 */
function _isCandidate(node: THREE.Object3D): node is Part {
  if (!(node instanceof THREE.Mesh) || node instanceof THREE.SkinnedMesh || node.__tbMergedAway) return false;
  const { geometry, material } = node as Part;
  // Glass must be sorted; a fence's holes need no order.
  const needsOrder = material.transparent && !(material.alphaTest > 0 && material.depthWrite);
  return (
    !needsOrder &&
    LIGHTMAPPED.every((uniform) => material.uniforms?.[uniform]) &&
    geometry.index !== null &&
    ['position', 'uv', 'uv2'].every((attribute) => geometry.hasAttribute(attribute))
  );
}

/**
 * The place in the lightmap is left out on purpose: parts that differ only in that can share a
 * mesh.
 */
function _groupKey(material: THREE.ShaderMaterial): string {
  const { texture1, texture2, worldTint } = material.uniforms;
  // Compares the uniform object itself, not its colour: only parts tied to the world's tint follow
  // its changes.
  const isTinted = worldTint === WorldEnv.worldTintUniform;
  return [texture1.value?.id, texture2.value?.id, isTinted, ...RENDER_STATE.map((key) => material[key])].join('|');
}

const verticesOf = ({ mesh }: Item) => mesh.geometry.attributes.position.count;

/** As much as fits into one mesh at a time. A last part that is left alone gains nothing by being merged. */
function* portions(group: readonly Item[]): Generator<Item[]> {
  let portion: Item[] = [];
  let vertices = 0;
  for (const item of group) {
    // Too large for any batch; the portion that was begun goes on with the next part.
    if (verticesOf(item) > MAX_VERTS) continue;
    // Exactly 65,535 still fits. As no single part exceeds the limit here, the portion handed out
    // is never empty.
    if (vertices + verticesOf(item) > MAX_VERTS) {
      yield portion;
      portion = [];
      vertices = 0;
    }
    portion.push(item);
    vertices += verticesOf(item);
  }
  if (portion.length > 1) yield portion;
}

/** Each part's cell of the lightmap is in the merged coordinates, so the material takes all of it. */
function _makeMaterial(source: THREE.ShaderMaterial): THREE.ShaderMaterial {
  const { texture1, texture2, worldTint, autumn } = source.uniforms;
  const material = ShaderManager.get(autumn ? 'staticobj_tree' : 'staticobj')!.clone();
  // Cloning copies uniform values, which would cut the tie to shared ones. `worldTint` and `sight`
  // are therefore put in as the same objects, and later changes to them reach the batch.
  material.uniforms = {
    texture1: { value: texture1.value },
    texture2: { value: texture2.value },
    vLmOffset: { value: new THREE.Vector2(0, 0) },
    vLmScale: { value: new THREE.Vector2(1, 1) },
    worldTint,
    sight: sightUniform,
    ...(autumn && { autumn }),
  };
  material.setValues(Object.fromEntries(RENDER_STATE.map((key) => [key, source[key]])));
  return material;
}

function mergeGeometries(items: readonly Item[]): THREE.BufferGeometry {
  const vertices = items.reduce((sum, item) => sum + verticesOf(item), 0);
  const [places, uvs, lightUvs] = [3, 2, 2].map((size) => new Float32Array(size * vertices));
  const indices = new Uint16Array(items.reduce((sum, { mesh }) => sum + mesh.geometry.index!.count, 0));
  // The number that the current part's first vertex gets; `written` counts the indices so far.
  let first = 0;
  let written = 0;
  for (const { mesh, rel } of items) {
    const { position, uv, uv2 } = mesh.geometry.attributes;
    const { vLmScale, vLmOffset } = mesh.material.uniforms;
    for (let i = 0, to = first; i < position.count; i++, to++) {
      point
        .fromBufferAttribute(position, i)
        .applyMatrix4(rel)
        .toArray(places, 3 * to);
      uvs[2 * to] = uv.getX(i);
      uvs[2 * to + 1] = uv.getY(i);
      lightUv
        .set(uv2.getX(i), uv2.getY(i))
        .multiply(vLmScale.value)
        .add(vLmOffset.value)
        .toArray(lightUvs, 2 * to);
    }
    // The renderer turns a mirrored part's triangles round; here they must be written that way.
    const isMirrored = rel.determinant() < 0;
    const index = mesh.geometry.index!;
    // Reading the list backwards turns each triangle round: 0 1 2, 2 1 3 becomes 3 1 2, 2 1 0. The
    // triangles change their order too, which doesn't matter to parts that need no sorting.
    for (let i = 0; i < index.count; i++) indices[written++] = first + index.getX(isMirrored ? index.count - 1 - i : i);
    first += position.count;
  }
  const geometry = new THREE.BufferGeometry()
    .setAttribute('position', new THREE.BufferAttribute(places, 3))
    .setAttribute('uv', new THREE.BufferAttribute(uvs, 2))
    .setAttribute('uv2', new THREE.BufferAttribute(lightUvs, 2))
    .setIndex(new THREE.BufferAttribute(indices, 1));
  geometry.computeBoundingSphere();
  return geometry;
}

declare global {
  var StaticBatch: typeof import('./StaticBatch').StaticBatch;
}
// `WorldChunk` uses the global name without an import, so this must have run before a chunk in a
// packaged app finishes loading; otherwise that chunk warns and stays unmerged.
globalThis.StaticBatch = StaticBatch;
