/*
 * Gathers models, motions, skeletons and a texture as bytes under their paths, then writes them
 * all together. Two model makers fill the same map of files, one for the ground items and stalls
 * and one for the cart. Each takes its models first and is then told to write its list.
 */
import { DROP_MOTION_PATH, MODEL_LIST_PATHS, SKELETON_PATHS } from '#src/datamanagers/dataPaths';
import { VENDING_DIAMOND_TEXTURE, VENDING_MODEL_BASE } from '#src/pawns/avatar/looks/stallModels';
import { encodeMotion } from '../formats/models/encodeMotion';
import { encodeSkeleton } from '../formats/models/encodeSkeleton';
import { encodeTexture } from '../formats/textures/encodeTexture';
import { paintBox } from '../pictures/paintBox';
import { ModelMaker, type WorldFiles } from '../shapes/ModelMaker';
import { writeFiles } from '../writeFiles';
import { CART_MOTIONS, CART_PARTS, CART_RIG } from './cart';
import { dropMotion } from './dropMotion';
import { FIELD_ITEMS } from './fieldItems';
import { stall } from './stall';

/** Larger than life, or they would be lost in the grass from where the camera flies. */
const DROP_SCALE = 1.7;

/**
 * The order numbers the stalls: the first pair becomes STALL1 at VENDING_MODEL_BASE.
 */
const AWNINGS = [
  ['ember', 'linen'],
  ['lake', 'snow'],
  ['dusk', 'wheat'],
] as const;
/** A diamond stall is the first one in other paints. */
const DIAMOND_PAINTS = {
  ember: 'irisGreen',
  linen: 'snow',
  oak: 'night',
  ash: 'steel',
  lamp: 'frost',
  wheat: 'frost',
  rose: 'charm',
} as const;

/** Writes what lies on the ground, the stalls of players, and the cart. */
export async function writeThings(folder: string): Promise<void> {
  const files: WorldFiles = new Map();
  const ground = new ModelMaker(files, '3DDATA/ITEM');
  // The place in FIELD_ITEMS is the model's number, so a new order there would renumber the
  // models.
  FIELD_ITEMS.forEach((shape, kind) => {
    ground.model(kind, [{ name: `KIND${kind}`, shape: () => shape().scale(DROP_SCALE) }]);
  });
  // Stalls share one list with the ground items, so their numbers from VENDING_MODEL_BASE on must
  // not meet the kinds above.
  AWNINGS.forEach(([first, second], i) => {
    ground.model(VENDING_MODEL_BASE + i, [{ name: `STALL${i + 1}`, shape: () => stall(first, second) }]);
  });
  ground.write(MODEL_LIST_PATHS.fielditem_models);
  files.set(VENDING_DIAMOND_TEXTURE, encodeTexture(paintBox(DIAMOND_PAINTS), 'RGBA', { mipmaps: false }));
  files.set(DROP_MOTION_PATH, encodeMotion(dropMotion()));

  files.set(SKELETON_PATHS.cart_skel, encodeSkeleton(CART_RIG));
  const vehicles = new ModelMaker(files, '3DDATA/PAT/CART');
  // Object.entries gives the part numbers as strings, hence the way back through Number.
  for (const [number, shape] of Object.entries(CART_PARTS)) {
    vehicles.model(Number(number), [{ name: `PART${number}`, shape, material: { forSkinning: true } }]);
  }
  vehicles.write(MODEL_LIST_PATHS.pat_models);
  for (const [name, motion] of Object.entries(CART_MOTIONS)) {
    files.set(`3DDATA/MOTION/PAT/${name}.QMO`, encodeMotion(motion));
  }
  // The folder is not touched before this call, so an encoder that throws leaves it as it was.
  await writeFiles(folder, files);
}
