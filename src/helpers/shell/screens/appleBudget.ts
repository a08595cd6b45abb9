/** Apple's phones and tablets close a tab that takes too much memory: there two screens share what one may have. */
import { config } from '#src/config';

/** Metres of ground that a hidden screen keeps around its character. */
const HIDDEN_VIEW_DISTANCE = 150;

/** While two screens are open: one pixel a point, and smaller textures from now on. */
export function setDualBudget(on: boolean): void {
  if (!globalThis.APPLE_MOBILE) return;
  TextureManager.shrinkNewTextures = on;
  const normal = Math.min(devicePixelRatio || 1, MAX_PIXEL_RATIO);
  const ratio = on ? Math.min(1, normal) : normal;
  if (renderer.getPixelRatio() === ratio) return;
  renderer.setPixelRatio(ratio);
  dispatchEvent(new Event('resize'));
}

/** Screen 2 has loaded nothing yet, so all that it loads is small. */
export function startOnBudget(): void {
  if (globalThis.APPLE_MOBILE) config.textureQuality = 'low';
  setDualBudget(true);
}

export function capHiddenView(hidden: boolean): void {
  if (globalThis.APPLE_MOBILE && globalThis.MapManager)
    MapManager.viewDistanceCap = hidden ? HIDDEN_VIEW_DISTANCE : Number.POSITIVE_INFINITY;
}
