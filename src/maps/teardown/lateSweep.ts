import { collectTextures } from './collectTextures';
import { isSharedTexture } from './isSharedTexture';

const LATE_SWEEP_POLL_MS = 1000;
const LATE_SWEEP_GIVE_UP_MS = 60_000;

let timer: ReturnType<typeof setInterval> | undefined;

/** On devices with little memory: waits until the loader has nothing to do, then looks for what came too late. */
export function _scheduleLateSweep(): void {
  if (!APPLE_MOBILE) return;
  clearInterval(timer);
  const start = performance.now();
  timer = setInterval(() => {
    const isBusy = TORVLoader.inflight > 0 || TORVLoader.parseBacklog() > 0;
    if (isBusy && performance.now() - start < LATE_SWEEP_GIVE_UP_MS) return;
    clearInterval(timer);
    if (!isBusy) _sweepLateTextures();
  }, LATE_SWEEP_POLL_MS);
}

/** Forgets textures that arrived when their map was gone, whose pixels nothing will ever draw. */
export function _sweepLateTextures(): void {
  const held = new Set<unknown>();
  collectTextures(scene, held);
  collectTextures(skyScene, held);
  // The title lies in the scene as a whole; a zone may still be loading, and hides its far chunks.
  const { map } = GZM;
  if (map && !map._tornDown) {
    collectTextures(map.rootObj, held);
    for (const { rootObj } of map.chunks.values()) collectTextures(rootObj, held);
  }

  let count = 0;
  let bytes = 0;
  for (const [path, texture] of TextureManager._cachedTextures) {
    if (held.has(texture) || isSharedTexture(path, texture)) continue;
    // It is on the graphics card already, or somebody still waits for its pixels.
    if (!texture.mipmaps?.[0]?.data) continue;
    for (const { data } of texture.mipmaps) bytes += data?.byteLength ?? 0;
    TextureManager._cachedTextures.delete(path);
    count++;
  }
  if (count > 0) {
    const megabytes = (bytes / 1_048_576).toFixed(1);
    console.log(`[map] dropped ${count} textures that arrived after their map was gone (${megabytes} MB)`);
  }
}
