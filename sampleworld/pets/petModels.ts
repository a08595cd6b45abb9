/*
 * Writes one skeleton and one body mesh, then two textures and a model for each coat. The trunk is
 * skinned and takes the body texture; head, tail and tip each hang on a single bone and share the
 * fur texture.
 */
import { encodeMesh } from '../formats/models/encodeMesh';
import { encodeSkeleton } from '../formats/models/encodeSkeleton';
import { encodeTexture } from '../formats/textures/encodeTexture';
import { paintBox } from '../pictures/paintBox';
import type { ModelMaker, Piece, WorldFiles } from '../shapes/ModelMaker';
import { FIRST_PET_MODEL, PET_FOLDER, PET_SKELETON } from '../tables/npcs/pets';
import { bodyTexture, COATS, coatOf, uvOf } from './clothes';
import { body, FUR, FURRY_PARTS, KITTEN_RIG } from './kitten';

/** Adds a kitten of each colour to the NPCs' models. */
export function petModels(models: ModelMaker, files: WorldFiles): void {
  files.set(PET_SKELETON, encodeSkeleton(KITTEN_RIG));
  const skin = body();
  // The texture is a side view, so y and z at rest give the coordinates, in the mesh's own corner
  // order.
  const uv = [skin.corners.flatMap(({ place }) => uvOf(place.y, place.z))];
  files.set(`${PET_FOLDER}/BODY.QMS`, encodeMesh({ ...skin.toMesh(), uv }));

  for (const [i, coat] of COATS.entries()) {
    const [bodyPath, furPath] = ['BODY', 'FUR'].map((part) => `${PET_FOLDER}/${part}${i + 1}.DDS`);
    files.set(bodyPath, encodeTexture(bodyTexture(coatOf(coat))));
    files.set(furPath, encodeTexture(paintBox({ [FUR]: coat }), 'RGB', { mipmaps: false }));
    const furry = Object.entries(FURRY_PARTS).map(([bone, shape]): Piece => {
      const boneIndex = KITTEN_RIG.number(bone);
      // The parts are modelled in place on the body; undoing the bone's rest transform stops it
      // from being applied twice.
      const onBone = () => shape().transform(KITTEN_RIG.rest[boneIndex].clone().invert());
      return { name: `DIVUD/${bone.toUpperCase()}`, shape: onBone, boneIndex, material: { texturePath: furPath } };
    });
    const trunk = { name: 'DIVUD/BODY', shape: body, material: { texturePath: bodyPath, forSkinning: true } };
    models.model(FIRST_PET_MODEL + i, [trunk, ...furry]);
  }
}
