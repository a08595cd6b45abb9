/*
 * Gathers the paint box texture, the skeletons, the motions and the model lists of avatars in one
 * map from path to contents, and hands that map to writeFiles only at the end. The same map is
 * given to every ModelMaker, so direct entries and models end up side by side. The dressing runs
 * once for each gender, with a separate maker and list for each kind of piece.
 */
import { MODEL_LIST_PATHS, SKELETON_PATHS } from '../../../src/datamanagers/dataPaths';
import { encodeMotion } from '../formats/encodeMotion';
import { encodeSkeleton } from '../formats/encodeSkeleton';
import { encodeTexture } from '../formats/encodeTexture';
import { PAINT_BOX_PATH, paintBox } from '../pictures/paintBox';
import { ModelMaker, type WorldFiles } from '../shapes/ModelMaker';
import { AVATAR_MOTIONS } from '../tables/motions';
import { writeFiles } from '../writeFiles';
import { AVATAR_RIGS, RIDER_RIG } from './avatarRigs';
import { body } from './bodies';
import { FACE_NUMBERS, faceLook } from './faceLooks';
import { face } from './faces';
import { feet } from './feet';
import { GENDERS, type Gender } from './figure';
import { film } from './film';
import { HAIR_STYLES, hair } from './hair';
import { hands } from './hands';
import { avatarMotion } from './motions/avatarMotion';
import { BODIES, FEET, HANDS } from './wardrobe';

/** A style of hair has five models in a row: itself, and four that sit under headgear. */
const HAIR_VARIANTS = 5;

/** Writes the bodies of players, and all that they wear. */
export async function writePeople(folder: string): Promise<void> {
  const files: WorldFiles = new Map();
  files.set(PAINT_BOX_PATH, encodeTexture(paintBox(), 'RGBA', { mipmaps: false }));
  files.set(SKELETON_PATHS.male_skel, encodeSkeleton(AVATAR_RIGS.male));
  files.set(SKELETON_PATHS.female_skel, encodeSkeleton(AVATAR_RIGS.female));
  files.set(SKELETON_PATHS.ride_skel, encodeSkeleton(RIDER_RIG));
  for (const gender of GENDERS) dress(files, gender);
  for (const { path, motion, style } of AVATAR_MOTIONS) {
    // The male rig is used for every motion, so each path holds one file that does not depend on
    // gender.
    files.set(path, encodeMotion(film(AVATAR_RIGS.male, avatarMotion(motion, style))));
  }
  await writeFiles(folder, files);
}

function dress(files: WorldFiles, gender: Gender): void {
  const letter = gender === 'male' ? 'm' : 'f';
  // Each kind of piece takes a fresh maker because it counts its model numbers anew; only the map
  // of files is common to them.
  const maker = () => new ModelMaker(files, `3DDATA/AVATAR/${gender.toUpperCase()}`);
  const skinned = { material: { forSkinning: true } };

  const faces = maker();
  FACE_NUMBERS.forEach((number, row) => {
    // The model number is the value from the table, while name and look go by position, so the
    // first entry is FACE1 whatever its number is.
    faces.model(number, [{ name: `FACE${row + 1}`, shape: () => face(gender, faceLook(gender, row)) }]);
  });
  faces.write(MODEL_LIST_PATHS[`itm_${letter}face`]);

  const hairs = maker();
  for (let style = 0; style < HAIR_STYLES; style++) {
    for (let variant = 0; variant < HAIR_VARIANTS; variant++) {
      // Numbers run on without gaps: style 2 with variant 3 gives 2 * 5 + 3 = 13. All five
      // variants of a style share one name and one shape, here HAIR3.
      const number = style * HAIR_VARIANTS + variant;
      hairs.model(number, [{ name: `HAIR${style + 1}`, shape: () => hair(gender, style) }]);
    }
  }
  hairs.write(MODEL_LIST_PATHS[`itm_${letter}hair`]);

  const bodies = maker();
  BODIES.forEach((look, number) => {
    bodies.model(number, [{ name: `BODY${number}`, shape: () => body(gender, look), ...skinned }]);
  });
  bodies.write(MODEL_LIST_PATHS[`itm_${letter}body`]);

  const arms = maker();
  HANDS.forEach((look, number) => {
    arms.model(number, [{ name: `ARMS${number}`, shape: () => hands(gender, look), ...skinned }]);
  });
  arms.write(MODEL_LIST_PATHS[`itm_${letter}arms`]);

  const boots = maker();
  FEET.forEach((look, number) => {
    boots.model(number, [{ name: `FOOT${number}`, shape: () => feet(gender, look), ...skinned }]);
  });
  boots.write(MODEL_LIST_PATHS[`itm_${letter}foot`]);
}
