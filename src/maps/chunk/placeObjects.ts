import type * as THREE from 'three';
import type { LightmapManager } from '../../datamanagers/scene/LightmapManager';
import type { ModelListManager } from '../../datamanagers/scene/ModelListManager';
import { type MapObject, NO_MODEL } from '../../loaders/zones/ZoneChunkData';
import { MultiWait } from '../../util/MultiWait';
import type { WorldChunk } from './WorldChunk';

/** Places static models. An object's number in its list is also its number in the baked light. */
export function _loadChunkObjectGroup(
  chunk: WorldChunk,
  prefix: string,
  records: readonly MapObject[],
  models: ModelListManager,
  lightmap: LightmapManager | null,
  callback: () => void,
): void {
  const { objects, colObjects } = chunk.world;
  const all = new MultiWait();
  records.forEach((record, i) => {
    if (record.objectId === NO_MODEL) return;
    const done = all.one();
    const parts = new MultiWait();
    const root = models.createForStatic(record.objectId, lightmap, i, parts.one());
    place(chunk, `${prefix}_${i}`, root, record);
    objects.push(root);
    colObjects.push(root);
    parts.wait(() => {
      const model = models.data.models[record.objectId];
      if (model && model.effects.length === 0 && !model.parts.some(({ animPath }) => animPath)) {
        chunk.rootObj.settle(root);
      } else {
        chunk.movers.push(root);
        // Rays may ask for it before the next frame.
        root.updateWorldMatrix(false, true);
      }
      done();
    });
  });
  all.wait(callback);
}

/** Places flags, banners and the like. They have no surface that anybody could touch, and nobody waits for them. */
export function _loadChunkAnimGroup(
  chunk: WorldChunk,
  prefix: string,
  records: readonly MapObject[],
  callback: () => void,
): void {
  GDM.get('morph_anims', (anims) => {
    records.forEach((record, i) => {
      place(chunk, `${prefix}_${i}`, anims.create(record.objectId), record);
    });
    callback();
  });
}

function place(chunk: WorldChunk, name: string, node: THREE.Object3D, { position, rotation, scale }: MapObject): void {
  node.name = name;
  node.position.copy(position);
  node.quaternion.copy(rotation);
  node.scale.copy(scale);
  node.updateMatrix();
  node.matrixAutoUpdate = false;
  chunk.rootObj.add(node);
}
