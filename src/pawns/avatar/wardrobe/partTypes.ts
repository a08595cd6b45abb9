/*
 * Tells which model list a worn item is looked up in, which entry it is there, and where its
 * meshes hang by default. Gender chooses between two tables that differ only in the lists of the
 * first seven slots; back and weapons are common to both. Full-body sets leave this path for lists
 * of their own.
 */
import { AVTBODYPART, BoneIndex, DummyIndex } from '#src/constants/avatar';
import { SET_VISUAL_FLAG } from '#src/constants/items';
import type { MODEL_LIST_PATHS } from '#src/datamanagers/dataPaths';

/** A slot's model list, and what its meshes hang on unless they say so themselves. With neither they are skinned. */
export interface PartType {
  dataName: keyof typeof MODEL_LIST_PATHS;
  boneIdx?: number;
  dummyIdx?: number;
}

/** By `AVTBODYPART`. */
const partTypes = (gender: 'm' | 'f'): readonly PartType[] => [
  { dataName: `itm_${gender}face`, boneIdx: BoneIndex.Head },
  { dataName: `itm_${gender}hair`, boneIdx: BoneIndex.Head },
  { dataName: `itm_${gender}cap`, dummyIdx: DummyIndex.Cap },
  { dataName: `itm_${gender}body` },
  { dataName: `itm_${gender}arms` },
  { dataName: `itm_${gender}foot` },
  { dataName: `itm_${gender}faceitem`, dummyIdx: DummyIndex.Mouse },
  { dataName: 'itm_back', dummyIdx: DummyIndex.Back },
  { dataName: 'itm_weapon' },
  { dataName: 'itm_subwpn' },
];

export const MAVTPARTTYPES = partTypes('m');
export const FAVTPARTTYPES = partTypes('f');
/**
 * Men's first, then women's; the meshes are skinned.
 */
export const SETAVTPARTTYPES: readonly PartType[] = [{ dataName: 'itm_mset' }, { dataName: 'itm_fset' }];

export const WEAPON_PART_INDICES: readonly number[] = [AVTBODYPART.Weapon, AVTBODYPART.SubWeapon];

/**
 * The flag is a bit within the item's number, not a separate field.
 */
export const isFullSetBody = (body: number): boolean => (body & SET_VISUAL_FLAG) !== 0;

/** Where the model of a worn thing is found. */
export function findModel(gender: number, slot: number, id: number): { type: PartType; modelIdx: number } {
  // Any gender other than 0 gets the women's lists.
  const isMale = gender === 0;
  if (slot === AVTBODYPART.Body && isFullSetBody(id)) {
    // Without the flag the number is the index in the set list: flag + 12 gives model 12.
    return { type: SETAVTPARTTYPES[isMale ? 0 : 1], modelIdx: id & ~SET_VISUAL_FLAG };
  }
  // For hair this is only the style; the wardrobe may put a cap's variant in its place.
  return { type: (isMale ? MAVTPARTTYPES : FAVTPARTTYPES)[slot], modelIdx: id };
}
