import { DummyIndex } from '#src/constants/avatar';
import { MODEL_LIST_PATHS, SKELETON_PATHS } from '#src/datamanagers/dataPaths';
import { encodeMotion } from '../formats/models/encodeMotion';
import { encodeSkeleton } from '../formats/models/encodeSkeleton';
import { encodeTexture } from '../formats/textures/encodeTexture';
import { PAINT_BOX_PATH, paintBox } from '../pictures/paintBox';
import { ModelMaker, type WorldFiles } from '../shapes/ModelMaker';
import type { Shape } from '../shapes/Shape';
import { FINE_WINGS, OUTFITS } from '../tables/items/finery';
import { AVATAR_MOTIONS } from '../tables/motions';
import { AVATAR_RIGS, RIDER_RIG } from './avatarRigs';
import { banner, basket, ontoBack, pack, wingClasp, wings } from './backs';
import { body } from './body';
import { face } from './face';
import { FACE_NUMBERS, faceLook } from './faceLook';
import { feet } from './feet';
import { GENDERS, type Gender } from './figure';
import { film } from './film';
import { HAIR_STYLES, HAIR_VARIANTS, hair } from './hair';
import { hands } from './hands';
import { CAPS, glasses } from './headgear';
import { lanternDress } from './lanternDress';
import { avatarMotion } from './motions/avatarMotion';
import { OUTFIT_MODELS } from './outfits';
import { BODIES, FEET, HANDS } from './wardrobe';
import { PAIRS, SHIELDS, WEAPONS } from './weapons';
import { featheredWings, mothWings } from './wings';

const WILLOW_BOW = 6;

/** The bodies of players, what they wear and hold, and how they move. */
export function peopleFiles(): WorldFiles {
  const files: WorldFiles = new Map();
  files.set(PAINT_BOX_PATH, encodeTexture(paintBox(), 'RGBA', { mipmaps: false }));
  files.set(SKELETON_PATHS.male_skel, encodeSkeleton(AVATAR_RIGS.male));
  files.set(SKELETON_PATHS.female_skel, encodeSkeleton(AVATAR_RIGS.female));
  files.set(SKELETON_PATHS.ride_skel, encodeSkeleton(RIDER_RIG));
  for (const gender of GENDERS) dress(files, gender);
  arm(files);
  for (const { path, motion, style } of AVATAR_MOTIONS) {
    files.set(path, encodeMotion(film(AVATAR_RIGS.male, avatarMotion(motion, style))));
  }
  // The developers' states ask for the idle by this name.
  files.set('3DDATA/MOTION/AVATAR/EMPTY_STOP1_M1.QMO', files.get('3DDATA/MOTION/AVATAR/STOP1.QMO')!);
  return files;
}

type Part = 'face' | 'hair' | 'cap' | 'body' | 'arms' | 'foot' | 'faceitem' | 'set';

function dress(files: WorldFiles, gender: Gender): void {
  /** Writes the list of one part of the body: models by number, and the names of their meshes. */
  const list = (part: Part, models: Iterable<readonly [number: number, mesh: number, shape: () => Shape]>) => {
    const maker = new ModelMaker(files, `3DDATA/AVATAR/${gender.toUpperCase()}`);
    const forSkinning = part === 'body' || part === 'arms' || part === 'foot' || part === 'set';
    for (const [number, mesh, shape] of models) {
      maker.model(number, [{ name: `${part.toUpperCase()}${mesh}`, shape, material: { forSkinning } }]);
    }
    maker.write(MODEL_LIST_PATHS[`itm_${gender === 'male' ? 'm' : 'f'}${part}`]);
  };
  const looks = <Look>(items: readonly Look[], make: (gender: Gender, look: Look) => Shape) =>
    items.map((look, number) => [number, number, () => make(gender, look)] as const);
  const outfits = (part: keyof typeof OUTFIT_MODELS) =>
    OUTFITS.map((each) => [each.number, each.number, () => OUTFIT_MODELS[part](gender, each)] as const);

  list(
    'face',
    FACE_NUMBERS.map((number, row) => [number, row + 1, () => face(gender, faceLook(gender, row))]),
  );
  list(
    'hair',
    Array.from({ length: HAIR_STYLES * HAIR_VARIANTS }, (_, number) => {
      const style = Math.floor(number / HAIR_VARIANTS);
      return [number, number, () => hair(gender, style, number % HAIR_VARIANTS)];
    }),
  );
  list('body', [...looks(BODIES, body), ...outfits('body')]);
  list('arms', [...looks(HANDS, hands), ...outfits('arms')]);
  list('foot', [...looks(FEET, feet), ...outfits('foot')]);
  list('cap', [
    ...Object.entries(CAPS).map(([number, cap]) => [Number(number), Number(number), () => cap(gender)] as const),
    ...outfits('cap'),
  ]);
  list('faceitem', [[1, 1, () => glasses(gender)]]);
  list('set', [
    [1, 1, () => lanternDress(gender)],
    [2, 1, () => lanternDress(gender)],
  ]);
}

/** What both genders hold and carry. */
function arm(files: WorldFiles): void {
  const weapons = new ModelMaker(files, '3DDATA/WEAPON');
  for (const [number, shape] of Object.entries(WEAPONS)) {
    const dummyIndex = Number(number) === WILLOW_BOW ? DummyIndex.LeftHand : DummyIndex.RightHand;
    weapons.model(Number(number), [{ name: `WEAPON${number}`, shape, dummyIndex }]);
  }
  const bothHands = [DummyIndex.RightHand, DummyIndex.LeftHand];
  for (const [number, shape] of Object.entries(PAIRS)) {
    weapons.model(
      Number(number),
      bothHands.map((dummyIndex) => ({ name: `WEAPON${number}`, shape, dummyIndex })),
    );
  }
  weapons.write(MODEL_LIST_PATHS.itm_weapon);

  const shields = new ModelMaker(files, '3DDATA/WEAPON');
  for (const [number, shape] of Object.entries(SHIELDS)) {
    shields.model(Number(number), [{ name: `SHIELD${number}`, shape, dummyIndex: DummyIndex.LeftHandShield }]);
  }
  shields.write(MODEL_LIST_PATHS.itm_subwpn);

  const glass = { alphaEnabled: true, twoSided: true, alpha: 0.7, depthWriteEnabled: false };
  const pairOf = (name: string, shape: () => Shape) => [
    { name: `${name}_WING`, shape: () => ontoBack(shape()), material: { twoSided: true } },
  ];
  const backs = new ModelMaker(files, '3DDATA/AVATAR/BACK');
  for (const { number, paints } of FINE_WINGS) {
    backs.model(
      number,
      pairOf(`FINE${number}`, () => featheredWings(paints, 1.1)),
    );
  }
  backs
    .model(1, [{ name: 'BASKET', shape: basket }])
    // Wings beat: the client knows them by their mesh's name.
    .model(2, [
      { name: 'DRAGONFLY_WING', shape: wings, material: glass },
      { name: 'CLASP', shape: wingClasp },
    ])
    .model(
      3,
      pairOf('HERON', () => featheredWings(['steel', 'snow', 'snow'], 1)),
    )
    .model(
      4,
      pairOf('EMBER', () => featheredWings(['ember', 'amber', 'lamp'], 1.15)),
    )
    .model(5, pairOf('MOTH', mothWings))
    .model(6, [{ name: 'PACK', shape: pack }])
    .model(7, [{ name: 'BANNER', shape: banner }])
    // What the developers' avatar carries.
    .model(202, [{ name: 'BASKET', shape: basket }])
    .write(MODEL_LIST_PATHS.itm_back);
}
