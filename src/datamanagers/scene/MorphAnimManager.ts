import * as THREE from 'three';
import { GeometryAnimator } from '../../animators/GeometryAnimator';
import { MORPH_TABLE } from '../../loaders/columns';
import { applyBlending, type BlendCodes } from '../../loaders/effects/applyBlending';
import { AnimationData } from '../../loaders/models/AnimationData';
import { Mesh, type MeshGeometry } from '../../loaders/models/Mesh';
import { DataTable } from '../../loaders/tables/DataTable';
import { insist } from '../../loaders/transfer/insist';
import { mayStillCome } from '../../loaders/transfer/retryPause';
import type { FailureCallback } from '../../loaders/types';
import { StillBasicMaterial } from '../../platform/scene/stillMaterials';
import { IndexedCache } from '../IndexedCache';

/** What a row of the table says of a flag, a banner or a pond. */
interface Entry extends BlendCodes {
  meshPath: string;
  animPath: string;
  texPath: string;
  alpha: number;
  twoSided: boolean;
  alphaTest: boolean;
  depthTest: boolean;
  depthWrite: boolean;
}

interface Built {
  geometry: MeshGeometry;
  material: THREE.MeshBasicMaterial;
  animator: GeometryAnimator;
}

/**
 * Things whose vertices move: flags, banners, water. Each kind is built once and moves for the page's life; everything
 * placed of it, on every map, draws the same geometry, so all of it moves in step.
 */
export class MorphAnimManager {
  /** By row of the table. */
  readonly anims = new Map<number, Entry>();
  /** Null for what can't be had, until a later try brings it. */
  readonly cache = new IndexedCache<Built | null>((animIdx, done) => this._loadOne(Number(animIdx), done));

  static load(path: string, callback: (manager: MorphAnimManager) => void, errorCallback?: FailureCallback): void {
    const read = (table: DataTable) => {
      const manager = new MorphAnimManager();
      for (let i = 0; i < table.rowCount; i++) {
        const entry = readEntry(table.row(i));
        if (entry.meshPath && entry.texPath) manager.anims.set(i, entry);
      }
      callback(manager);
    };
    DataTable.load(path, read, errorCallback);
  }

  /** Answers a node at once; its mesh, and the callback, come when everything has arrived. */
  create(animIdx: number, callback?: () => void): THREE.Object3D {
    const node = new THREE.Object3D();
    this.cache.get(String(animIdx), (built) => {
      if (!built) return;
      node.add(new THREE.Mesh(built.geometry, built.material));
      callback?.();
    });
    return node;
  }

  _loadOne(animIdx: number, callback: (built: Built | null, isLate?: boolean) => void): void {
    const entry = this.anims.get(animIdx);
    if (!entry) {
      console.warn(`[MorphAnimManager] the table has no moving object ${animIdx}`);
      callback(null);
      return;
    }
    const material = createMaterial(entry);
    const build = (geometry: MeshGeometry) => {
      geometry.__sharedAcrossMaps = true;
      AnimationData.load(entry.animPath, (motion) => {
        const animator = new GeometryAnimator(geometry, motion);
        animator.play();
        callback({ geometry, material, animator });
      });
    };
    const missed = (reason: number | Error) => callback(null, mayStillCome(reason));
    insist({ arrived: build, missed }, (done, failed) => Mesh.load(entry.meshPath, done, failed));
  }
}

function readEntry(cells: readonly string[]): Entry {
  const whole = (column: number) => Number.parseInt(cells[column], 10);
  // Only a zero switches off.
  const flag = (column: number) => whole(column) !== 0;
  return {
    meshPath: cells[MORPH_TABLE.MESH],
    animPath: cells[MORPH_TABLE.MOTION],
    texPath: cells[MORPH_TABLE.TEXTURE],
    alpha: Number.parseFloat(cells[MORPH_TABLE.ALPHA]),
    twoSided: flag(MORPH_TABLE.TWO_SIDED),
    alphaTest: flag(MORPH_TABLE.ALPHA_TEST),
    depthTest: flag(MORPH_TABLE.DEPTH_TEST),
    depthWrite: flag(MORPH_TABLE.DEPTH_WRITE),
    blendSrc: whole(MORPH_TABLE.BLEND_SRC),
    blendDst: whole(MORPH_TABLE.BLEND_DST),
    blendOp: whole(MORPH_TABLE.BLEND_OP),
  };
}

function createMaterial(entry: Entry): THREE.MeshBasicMaterial {
  const map = TextureManager.load(entry.texPath);
  map.__sharedAcrossMaps = true;
  const material = new StillBasicMaterial({
    map,
    side: entry.twoSided ? THREE.DoubleSide : THREE.FrontSide,
    alphaTest: entry.alphaTest ? 0.5 : 0,
    transparent: true,
    // Both sides at once, as everything else is drawn.
    forceSinglePass: true,
    opacity: entry.alpha,
    depthTest: entry.depthTest,
    depthWrite: entry.depthWrite,
  });
  applyBlending(material, entry);
  return material;
}

declare global {
  var MorphAnimManager: typeof import('./MorphAnimManager').MorphAnimManager;
}
globalThis.MorphAnimManager = MorphAnimManager;
