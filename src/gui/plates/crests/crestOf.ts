/*
 * Finds the crest for a player's access level, and the picture for a crest. Pictures are requested
 * when first asked for and then shared by all plates.
 */
import { loadPicture } from '#src/loaders/textures/pagePictures';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { STAFF_ACCESS_LEVEL } from '../rows/nameColours';

/**
 * Each name is also a key of CREST_STYLES and part of the picture's path, so a new one needs both.
 */
export type Crest = 'staff' | 'influencer' | 'season-top1' | 'season-top2' | 'season-top3';

/** Access levels that give no rights, only honour. */
const HONOURS: Readonly<Record<number, Crest>> = {
  101: 'influencer',
  102: 'season-top3',
  103: 'season-top2',
  104: 'season-top1',
};

const pictures = new Map<Crest, HTMLImageElement>();

export function crestOf({ accessLevel = 0 }: ZoneObject): Crest | undefined {
  return accessLevel >= STAFF_ACCESS_LEVEL ? 'staff' : HONOURS[accessLevel];
}

/** Nothing until it has come. */
export function crestPicture(crest: Crest | undefined): HTMLImageElement | null {
  if (!crest) return null;
  const picture = pictures.get(crest) ?? loadPicture(`/public/ui/${crest}-label.png`);
  pictures.set(crest, picture);
  // A picture that failed to load is complete too, but has no height; drawCrest divides by that
  // height.
  return picture.complete && picture.naturalHeight > 0 ? picture : null;
}
