import { Mesh, type MeshGeometry } from '../loaders/models/Mesh';
import { SkeletonData } from '../loaders/models/SkeletonData';
import { insist, type Wish } from '../loaders/transfer/insist';
import type { LoadOptions } from '../loaders/types';
import { type SharedCache, sharedLoadOrGet } from '../util/sharedLoad';

/** A figure's wish for one of its files; it ends when the figure changes or goes. */
interface PartRequest<T> extends Wish<T> {
  options?: LoadOptions;
}

const skeletons: SharedCache<SkeletonData, number | Error> = new Map();

/** The geometry that all figures draw: nobody writes into it or frees it. */
export function loadSharedMesh(path: string, request: PartRequest<MeshGeometry>): void {
  insist(request, (done, failed) => Mesh.loadShared(path, done, request.options, failed));
}

/** A geometry to write into, which the figure frees when it is done with it. */
export function loadOwnMesh(path: string, request: PartRequest<MeshGeometry>): void {
  insist(request, (done, failed) => Mesh.loadCopy(path, done, failed, request.options));
}

export function loadSkeleton(path: string, request: PartRequest<SkeletonData>): void {
  insist(request, (done, failed) =>
    sharedLoadOrGet(skeletons, path, done, failed, (read, fail) =>
      SkeletonData.load(path, read, fail, request.options),
    ),
  );
}
