import type { SceneTexture } from '../../platform/scene/SceneTexture';
import { OceanBlock } from '../water/OceanBlock';

/** What people, creatures, their things, effects and the sky are painted with; maps may borrow it. */
const SHARED_TEXTURE_RE = /^3ddata\/(avatar|effect|item|npc|paint|pat|sky|weapon)\//i;

/** Whether something may still draw with a texture when the map that used it is gone. */
export function isSharedTexture(path: string, texture: SceneTexture): boolean {
  return SHARED_TEXTURE_RE.test(path) || Boolean(texture.__sharedAcrossMaps) || OceanBlock.frames.includes(texture);
}
