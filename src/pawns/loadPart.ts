import { retryPause } from '../datamanagers/retryPause';
import { Mesh, type MeshGeometry } from '../loaders/models/Mesh';
import { SkeletonData } from '../loaders/models/SkeletonData';
import type { FailureCallback, LoadOptions } from '../loaders/types';
import { type SharedCache, sharedLoadOrGet } from '../util/sharedLoad';

/** A figure's wish for one of its files. */
export interface PartRequest<T> {
  /** False once the figure has changed or gone: then nothing is handed over, and nothing asked for again. */
  isWanted(): boolean;
  /** May be called within the request. */
  arrived(part: T): void;
  /** The first try has failed, so the figure shouldn't wait. The part may still arrive. */
  missed?(): void;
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

/** Asks again after a failure, with the growing pauses of all data. */
function insist<T>(
  request: PartRequest<T>,
  load: (done: (part: T) => void, failed: FailureCallback) => void,
  failures = 0,
): void {
  if (!request.isWanted()) return;
  load(
    (part) => {
      if (request.isWanted()) request.arrived(part);
    },
    (reason) => {
      if (!request.isWanted()) return;
      const pause = retryPause(reason, failures);
      if (pause) setTimeout(() => insist(request, load, failures + 1), pause);
      if (failures === 0) request.missed?.();
    },
  );
}
