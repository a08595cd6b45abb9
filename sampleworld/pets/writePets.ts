/*
 * Gathers all that it makes in one map from path to contents and hands this to writeFiles only at
 * the end, so an error on the way leaves nothing written. Accessories and clothes go in directly;
 * addMotions adds the films of stances and tricks, then a sheet of icons posed from those same
 * films.
 */
import * as THREE from 'three';
import { PetCosmetics } from '#src/gamedata/pets/PetCosmetics';
import { PetEmotes } from '#src/gamedata/pets/PetEmotes';
import { ICON_FOLDER, PET_EMOTE_SHEET } from '#src/helpers/icons/sheets';
import { encodeMesh } from '../formats/models/encodeMesh';
import { encodeMotion } from '../formats/models/encodeMotion';
import { encodeTexture } from '../formats/textures/encodeTexture';
import type { Icon } from '../icons/IconTable';
import { paintSheet } from '../icons/painting/paintSheet';
import { paintBox } from '../pictures/paintBox';
import { movesAt } from '../rigs/keepAboveGround';
import { blob } from '../shapes/blob';
import type { WorldFiles } from '../shapes/ModelMaker';
import type { Shape } from '../shapes/Shape';
import { PET_FOLDER } from '../tables/npcs/pets';
import { writeFiles } from '../writeFiles';
import { ACCESSORIES } from './accessories';
import { bodyTexture, OUTFITS } from './clothes';
import { body, KITTEN_RIG, SKULL } from './kitten';
import { posePhoto } from './petPictures';
import { film, STANCES, TRICKS } from './tricks';

const { EMOTES, SPECIALS, TAB, ICON_SIZE, ICONS_A_ROW } = PetEmotes;

/** As the world spells the paths that the client's tables name. */
const inWorld = (path: string) => path.replaceAll('\\', '/').toUpperCase();

/** Writes what kittens do and wear, under the names that the client knows. Their bodies are among the NPCs'. */
export async function writePets(folder: string): Promise<void> {
  const files: WorldFiles = new Map();
  addMotions(files);
  const paints = encodeTexture(paintBox(), 'RGB', { mipmaps: false });
  for (const { id, pieces } of PetCosmetics.ACCESSORIES) {
    for (const [i, { mesh, texture }] of pieces.entries()) {
      // Ids count from 1, so id 3 takes ACCESSORIES[2], whose makers must stand in the order of
      // the pieces.
      files.set(inWorld(mesh), encodeMesh(ACCESSORIES[id - 1][i]().toMesh()));
      files.set(inWorld(texture), paints);
    }
  }
  for (const { id, texture } of PetCosmetics.CLOTHES) {
    files.set(inWorld(texture), encodeTexture(bodyTexture(OUTFITS[id - 1]), 'RGB'));
  }
  await writeFiles(folder, files);
}

function addMotions(files: WorldFiles): void {
  const solid = body().add(blob(SKULL.at, SKULL.size).bind(KITTEN_RIG.skin(['head'])));
  for (const [name, stance] of Object.entries(STANCES)) {
    files.set(`${PET_FOLDER}/${name}.QMO`, encodeMotion(film(stance, solid)));
  }
  const icons = new Map<number, Icon>();
  for (const emote of [...EMOTES, ...SPECIALS]) {
    // The key is cut from the path before inWorld makes it upper case: divud_skill01.QMO gives
    // skill01. A path that doesn't match throws.
    const trick = TRICKS[emote.motion.match(/divud_(\w+)\.QMO/)![1]];
    const motion = film(trick, solid);
    files.set(inWorld(emote.motion), encodeMotion(motion));
    const listed = EMOTES.find((each) => each === emote);
    // An emote found only in SPECIALS gets a motion but no picture; of those that share an icon,
    // the first supplies it.
    if (!listed || icons.has(listed.icon)) continue;
    // A trick of 39 frames with a still of 0.41 shows frame 16.
    const still = movesAt(motion, KITTEN_RIG, Math.round((trick.still ?? 0) * motion.frameCount));
    icons.set(listed.icon, [listed.tab === TAB.DANCES ? 'rose' : 'lake', posePhoto((kitten) => posed(kitten, still))]);
  }
  const sheet = paintSheet(icons, { size: ICON_SIZE, pitch: ICON_SIZE, backdrop: 1, columns: ICONS_A_ROW });
  files.set(`${ICON_FOLDER}/${PET_EMOTE_SHEET}`, sheet);
}

/**
 * Moves each corner to the weighted sum of where its bones take it, each starting from the unmoved
 * place. It changes the shape itself, so posing one twice would add up.
 */
function posed(shape: Shape, moves: readonly THREE.Matrix4[]): Shape {
  for (const { place, bind = [] } of shape.corners) {
    const sum = new THREE.Vector3();
    for (const [bone, weight] of bind) sum.addScaledVector(place.clone().applyMatrix4(moves[bone]), weight);
    place.copy(sum);
  }
  return shape;
}
